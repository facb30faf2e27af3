using Fernwick;

namespace Game.Tests;

/// <summary>Tests the game by playing it as new players do.</summary>
public sealed class FirstHourTests : IDisposable
{
    /// <summary>A level that costs a life. Levels that bring something new are free.</summary>
    const int LevelThatCosts = 8;

    readonly string _folder = Directory.CreateTempSubdirectory("visit").FullName;

    public void Dispose() => Patience.Delete(_folder);

    [Fact]
    public void The_title_shows_the_first_picture_of_the_window()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var scenery = Template.Get("UI/Screens/Page/Intro").Model.FindAll<Image>().First(static image => image.Node.Name == "middle").Picture;
        Assert.Equal(GameApp.Scenery, scenery?.Path);
    }

    [Fact]
    public void A_new_player_wins_the_first_level_and_meets_the_second()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        var lives = Visitor.Player.GetLife();
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Tap("next");
        visitor.Until(() => visitor.Level is { State: InGameState.Play, StartInfo.releaseLevel: 2 });

        Assert.Equal(2, Visitor.Player.Level);
        Assert.Equal(lives, Visitor.Player.GetLife());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_lost_level_goes_on_once_for_free_then_for_coins_and_can_be_given_up()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        var lives = Visitor.Player.GetLife();
        visitor.StartLevel(9);
        var coins = Visitor.Player.GetCoin();
        visitor.MakeLastMove();
        visitor.Until(static () => Visitor.Popup == PopupID.Continue);
        visitor.Tap("showBoard");
        visitor.Press(Key.Escape);
        foreach (var price in new[] { 0, 100 })
        {
            visitor.Tap("playOn");
            visitor.Until(() => visitor.Level.State == InGameState.Play);
            Assert.Equal((5, coins - price), (visitor.Level.GoalManager.MoveCount, Visitor.Player.GetCoin()));
            visitor.MakeLastMove();
            visitor.Until(static () => Visitor.Popup == PopupID.Continue);
        }
        visitor.Tap("giveUp");
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Equal((9, lives), (Visitor.Player.Level, Visitor.Player.GetLife()));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The touch on "Next" before this level must not lead on to another one.</summary>
    [Fact]
    public void Leaving_a_lost_level_leads_to_the_fair_even_if_it_followed_another_one()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Tap("next");
        visitor.Until(() => visitor.Level is { State: InGameState.Play, StartInfo.releaseLevel: 2 });
        visitor.MakeLastMove();
        visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Wait(5);
        Assert.Equal(PageID.NewLobby, Visitor.Page);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_milestone_is_rewarded_in_the_fair()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Tap("next");
        visitor.GoTo(31);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(2);
        var gold = DataManager.I.GetRewardData(DataManager.I.GetLevelMilestoneRewardData(30)!.rewardID)!.gold;
        var coins = Visitor.Player.GetCoin() - gold;
        var purse = ((UITopBar)TopBar.I!.UITopBar!).Coin.Node.Find<Text>()!;
        Assert.Equal($"{coins}", purse.Value);
        visitor.Press(Key.Escape);
        var seen = new HashSet<string>();
        visitor.Until(() =>
        {
            seen.Add(purse.Value);
            return Visitor.Popup != PopupID.Reward && !UIManager.IsDimmerEnabled();
        });
        Assert.Contains($"{coins + gold}", seen);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_chest_says_if_the_next_one_is_further_away()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(21);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        var words = StringDataManager.I.GetString("milestone_reward.next", 30);
        visitor.Until(() => visitor.World.Root.FindAll<Text>(false).Exists(text => text.Value == words));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The first press opens the box, however early it comes, and the next press takes the prize.</summary>
    [Fact]
    public void A_prize_box_reacts_to_every_press()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(31);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward && !UIManager.IsDimmerEnabled());
        visitor.Press(Key.Return);
        visitor.Wait(0.4f);
        Assert.Equal(PopupID.Reward, Visitor.Popup);
        visitor.Press(Key.Return);
        visitor.Wait(0.5f);
        Assert.NotEqual(PopupID.Reward, Visitor.Popup);
    }

    [Fact]
    public void Holding_a_finger_on_a_prize_explains_it_and_takes_nothing()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(21);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward && !UIManager.IsDimmerEnabled());
        visitor.Wait(2);
        var prize = visitor.World.Root.Find<UIReward>()!.Node.FindAll<UIRewardIcon>(false)[^1].Node.Child("icon")!.Rect!.WorldBox.Center;
        visitor.World.Input.PressPointer(prize);
        visitor.Wait(0.6f);
        Assert.Equal(PopupID.MsgTooltip, Visitor.Popup);
        visitor.World.Input.ReleasePointer(prize);
        visitor.Wait(0.5f);
        Assert.Equal(PopupID.Reward, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_time_of_unlimited_items_only_runs_in_levels_whenever_the_game_is_closed()
    {
        var clock = new MovedClock(new(2027, 1, 6, 12, 0, 0));
        Visitor.PlayTwice(clock, TimeSpan.FromHours(1), visitor =>
        {
            visitor.Enter();
            visitor.GoTo(21);
            Visitor.ChangeRecord(static record => record.AddTimeBasedItem(TimeBasedItemType.PrePlayBoosterLine, 180));
            visitor.Until(static () => Visitor.Popup == PopupID.Reward && !UIManager.IsDimmerEnabled());
            visitor.Wait(2);
            clock.Now = clock.Now.AddMinutes(20);
            visitor.Press(Key.Escape);
            visitor.Until(static () => Visitor.Popup != PopupID.Reward);
            clock.Now = clock.Now.AddMinutes(20);
            Assert.Equal(3, MinutesLeft());
            Assert.Empty(visitor.Errors);
        }, visitor =>
        {
            visitor.Enter();
            Assert.Equal(3, MinutesLeft());
            visitor.StartLevel();
            clock.Now = clock.Now.AddMinutes(4);
            Assert.Equal(2, MinutesLeft());
            visitor.WinLevel(0);
            clock.Now = clock.Now.AddMinutes(20);
            Assert.Equal(2, MinutesLeft());
            Assert.Empty(visitor.Errors);
        });

        static double MinutesLeft() => TimeSpan.FromTicks(Visitor.Player.GetTimeLeft(TimeBasedItemType.PrePlayBoosterLine)).TotalMinutes;
    }

    [Fact]
    public void Each_way_out_of_a_level_shows_another_tip()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        var tips = new HashSet<string>();
        for (var i = 0; i < 3; i++)
        {
            visitor.Level.ExitInGame(LevelStarts.MakeDirectStartInfo());
            visitor.Until(static () => Visitor.Page == PageID.LoadingOutGame);
            visitor.Wait(0.5f);
            tips.Add(visitor.World.Root.FindAll<UILoadingOutGame>().Single(static page => page.Node.IsActive).Node.Find("tips")!.Find<Text>()!.Value);
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        }
        Assert.Equal(3, tips.Count);
    }

    [Fact]
    public void The_first_energy_from_a_chest_is_explained_once()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.Energy) - 1);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Wait(3);
        Assert.DoesNotContain(visitor.World.Root.FindAll<UIResultGain>(false), static gain => gain.Kind == UIResultGain.GainKind.Energy);
        visitor.Tap("next");
        var words = StringDataManager.I.GetString("reward.energy_first", StringDataManager.I.GetString("merge_board.build"));
        visitor.Until(static () => Visitor.Page == PageID.LoadingOutGame);
        Assert.DoesNotContain(visitor.World.Root.Find<UILoadingOutGame>()!.Node.FindAll<Text>(false), text => text.Value == words);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        Assert.Contains(visitor.World.Root.Find<UIReward>()!.Node.FindAll<Text>(false), text => text.Value == words);
    }

    /// <summary>The touch counts even if the tap that closes the chest hits the play button.</summary>
    [Fact]
    public void A_touch_on_the_build_button_leads_to_the_island_after_the_first_chest()
    {
        using var visitor = new Visitor(_folder) { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge) - 1);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Wait(3);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Wait(1);
        visitor.Tap(visitor.World.FindTag("Build")!.Rect!.WorldBox.Center);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(2);
        for (var i = 0; i < 3 && Visitor.Popup == PopupID.Reward; i++)
        {
            visitor.Tap(visitor.World.FindTag("Play")!.Rect!.WorldBox.Center);
            visitor.Wait(1);
        }
        visitor.Until(static () => Global.MergePlay.IsMergeMode?.Invoke() is true);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Players_who_save_up_energy_are_reminded_of_the_island_once_a_day()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge));
        string[] tips = [Leave("setEnergy 20"), Leave("setEnergy 300"), Leave("setEnergy 300")];
        Assert.Equal([false, true, false], tips.Select(static tip => tip == StringDataManager.I.GetString("tip.island", 320)));

        string Leave(string cheat)
        {
            visitor.StartLevel();
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = cheat });
            // Energy that levels have brought counts, too.
            Visitor.ChangeRecord(static record => record.remainObtainedEnergy = 20);
            visitor.Wait(0.1f);
            visitor.Level.ExitInGame();
            visitor.Until(static () => Visitor.Page == PageID.LoadingOutGame);
            var tip = visitor.World.Root.FindAll<UILoadingOutGame>().Single(static page => page.Node.IsActive).Node.Find("tips")!.Find<Text>()!.Value;
            visitor.ComeIn();
            return tip;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_player_who_reaches_a_milestone_goes_on_through_the_fair(bool quitsFirst)
    {
        var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(5);
        visitor.Tap("play");
        visitor.Tap("play");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Until(static () => Visitor.Player.Level == 6);
        if (!quitsFirst) visitor.Tap("next");
        else
        {
            visitor.Dispose();
            visitor = new(_folder);
        }
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        Assert.Empty(visitor.Errors);
        visitor.Dispose();
    }

    [Fact]
    public void The_next_start_finds_the_same_player()
    {
        string record;
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.StartLevel(LevelThatCosts);
            visitor.TapBoard();
            visitor.Wait(3);
            record = Describe();
        }
        using var next = new Visitor(_folder);
        next.Enter();
        Assert.Equal(record, Describe());
        Assert.Empty(next.Errors);

        static string Describe() =>
            $"{Visitor.Player.UserUID} level {Visitor.Player.Level} lives {Visitor.Player.GetLife()} coins {Visitor.Player.GetCoin()}";
    }

    [Fact]
    public void A_restart_begins_with_the_title_and_keeps_the_player()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        var player = Visitor.Player.UserUID;
        Fetch(static _ => { });
        var parts = NameParts();
        Global.I.RestartApplication();
        visitor.Until(static () => Visitor.Page == PageID.Intro);
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        Assert.Equal(player, Visitor.Player.UserUID);
        Assert.Equal(parts, NameParts());

        // Questions from before the restart are forgotten, and can be asked again.
        var isAnswered = false;
        Fetch(_ => isAnswered = true);
        visitor.Until(() => isAnswered);
        Assert.Empty(visitor.Errors);

        string[] NameParts() => [.. visitor.World.Root.Children.ToArray().Select(static part => part.Name).Order()];
        static void Fetch(Action<bool> onEnd) => Global.ContestManager.WorldRanking.Fetch(FetchData.ForPlayer("test"), onEnd);
    }

    [Fact]
    public void Quick_taps_and_the_helping_hand_can_be_switched_off_for_the_next_level()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(2);
        visitor.Tap("option");
        visitor.Wait(0.5f);
        foreach (var toggle in visitor.World.Root.Find<UIOutGameOption>()!.Node.FindAll<UIToggle>()) visitor.Tap(toggle.Node.Rect!.WorldBox.Center);
        // The back key leads from the languages back to the settings.
        visitor.Tap("change");
        visitor.Press(Key.Escape);
        Assert.Equal(PopupID.OutGameOption, Visitor.Popup);
        visitor.Press(Key.Escape);
        visitor.Tap("play");
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        Assert.False(visitor.Level.StartInfo.impatientInput);
        Assert.Equal(0, visitor.Level.StartInfo.tryDifficultyID);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Another_language_leaves_a_new_player_at_the_fair()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(3);
        visitor.Tap("option");
        visitor.Tap("change");
        visitor.Tap("german");
        visitor.Until(static () => Visitor.Page == PageID.Intro);
        visitor.Until(static () => Visitor.Page is PageID.NewLobby or PageID.InGame);
        Assert.Equal((PageID.NewLobby, LanguageID.German), (Visitor.Page, StringDataManager.I.LanguageID));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_mail_to_the_support_has_the_encrypted_player_ID_and_the_accounts()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        PlatformData.Change(static data => data.signedInWith = ["Acorn", "Beech"]);
        var letter = Uri.UnescapeDataString(SupportMail.MakeAddress(Visitor.Player, Global.Notes!));
        Assert.StartsWith("mailto:", letter);
        var cipher = letter.Split('\n').Single(static line => line.StartsWith("User ID : "))[10..];
        Assert.Equal(Visitor.Player.UserUID, Cipher.Decrypt(cipher));
        Assert.Contains("\nLogin : Acorn, Beech\n", letter);
    }

    /// <summary>The streak is played in three levels without power-ups of their own.</summary>
    [Fact]
    public void A_streak_brings_the_power_ups_that_it_promises()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak) + 3);
        visitor.LookAround();
        for (var wins = 0; wins < 3; wins++)
        {
            visitor.StartLevel();
            var promised = DataManager.I.GetWinStreakDataByStreakCount(wins)?.rewardPrePlayBoosterTypes.Length ?? 0;
            Assert.Equal(promised,
                visitor.Level.Board.CellsInView.Count(static cell => cell.BaseElement is { ID: var id } && ElementIDs.IsPowerUpID(id)));
            visitor.Level.ResultEvaluator.ForceClear = true;
            visitor.PlayToTheEnd();
            visitor.LeaveResult(goesHome: true);
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Lives_bought_after_a_loss_begin_the_next_try()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        StartLevelThatCosts(visitor);
        while (true)
        {
            visitor.MakeLastMove();
            visitor.Tap("giveUp");
            visitor.Until(static () => Visitor.Popup == PopupID.LevelFail);
            if (Visitor.Player.GetLife() == 0) break;
            visitor.Tap("retry");
            visitor.Until(() => visitor.Level.State == InGameState.Play);
        }
        visitor.Tap("retry");
        visitor.Until(static () => Visitor.Popup == PopupID.LivesMore);
        // After buying lives for a level, the player is in that level.
        visitor.Tap("refill");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.Equal(4, Visitor.Player.GetLife());
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_level_that_is_given_up_can_be_played_again_at_once()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        StartLevelThatCosts(visitor);
        var lives = Visitor.Player.GetLife();
        visitor.TapBoard();
        visitor.Until(() => !visitor.Level.Logic.IsStrictPlayingOrWaiting());
        visitor.Tap("options");
        visitor.Tap("restart");
        visitor.Tap("quit");
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.Equal(lives - 1, Visitor.Player.GetLife());

        var moves = visitor.Level.GoalManager.MoveCount;
        visitor.TapBoard();
        visitor.TapBoard();
        Assert.Equal(moves - 2, visitor.Level.GoalManager.MoveCount);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Boosters_that_were_unlimited_at_the_first_try_are_paid_for_at_the_next()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        var rockets = Visitor.Player.GetPrePlayBoosterCount(PrePlayBoosterType.Line);
        visitor.Level.StartInfo.activatedTimeBasedTypes = [PrePlayBoosterType.Line.ToTimeBasedType()];
        visitor.Level.Restart([new() { boosterType = PrePlayBoosterType.Line, count = 1 }], null);
        visitor.Until(() => visitor.Level.State == InGameState.Ready);
        Assert.Equal(rockets - 1, Visitor.Player.GetPrePlayBoosterCount(PrePlayBoosterType.Line));
    }

    [Fact]
    public void Pause_stops_the_level_and_leaving_leads_to_the_fair()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        Assert.Equal(0, visitor.World.Clock.Scale);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal(1, visitor.World.Clock.Scale);

        visitor.TapBoard();
        visitor.Until(() => !visitor.Level.Logic.IsStrictPlayingOrWaiting());
        visitor.Tap("options");
        // A level with a lesson costs nothing, so nothing is asked.
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_pause_stops_falling_pieces_and_leaving_waits_until_they_rest()
    {
        using var visitor = new Visitor(_folder);
        visitor.Enter();
        StartLevelThatCosts(visitor);
        visitor.TapBoard();
        Assert.True(visitor.Level.Logic.IsStrictPlaying);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        visitor.Wait(1);
        Assert.True(visitor.Level.Logic.IsStrictPlaying);
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Popup == PopupID.InGameQuitConfirm);
        Assert.True(visitor.Level.Logic.IsAtRest);
        visitor.Tap("quit");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Equal((4, 1), (Visitor.Player.GetLife(), Visitor.Player.GetUserPlayData(LevelCategory.Main).loseStreakCount));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_level_that_began_with_the_game_and_was_not_played_costs_nothing()
    {
        for (var i = 0; i < 6; i++)
        {
            using var visitor = new Visitor(_folder);
            visitor.Enter();
            Assert.Equal((PageID.InGame, 5), (Visitor.Page, Visitor.Player.GetLife()));
            Assert.Equal(0, Visitor.Player.GetUserPlayData(LevelCategory.Main).loseStreakCount);
        }
        using var last = new Visitor(_folder);
        last.Enter();
        last.Tap("options");
        last.Tap("leave");
        last.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Equal(5, Visitor.Player.GetLife());
        Assert.Empty(last.Errors);
    }

    [Fact]
    public void A_second_copy_of_the_game_says_so_and_can_go_on_when_the_first_is_closed()
    {
        var other = new KeyValueStore(_folder);
        using var visitor = new Visitor(_folder);
        visitor.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
        visitor.Tap("yes");
        visitor.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
        other.Dispose();
        visitor.Enter();
        Assert.Equal(StoreState.Kept, visitor.World.Find<KeyValueStore>()!.State);
    }

    [Fact]
    public void A_double_tap_without_an_age_leaves_the_hint_open()
    {
        using var visitor = new Visitor();
        visitor.Until(static () => Visitor.Popup == PopupID.Welcome);
        visitor.Wait(1);
        for (var tap = 0; tap < 2; tap++)
        {
            visitor.Tap(visitor.Find("accept")!.Rect!.WorldBox.Center);
            visitor.Wait(0.2f);
            Assert.Equal(PopupID.MsgModeless, Visitor.Popup);
        }
    }

    [Theory]
    [InlineData("InGame")]
    [InlineData("OutGame")]
    public void The_title_says_if_a_scene_is_damaged(string scene)
    {
        var files = Directory.CreateDirectory(Path.Combine(_folder, "files", "Scenes")).Parent!.FullName;
        File.WriteAllText(Path.Combine(files, "Scenes", $"{scene}.xml"), "<Node name=\"torn\"><Node");
        using var visitor = new Visitor();
        visitor.World.Resources = visitor.World.Resources.With(files);
        visitor.Until(static () => Visitor.Popup == PopupID.Welcome);
        visitor.Tap("more");
        visitor.Tap("accept");
        visitor.Until(() => visitor.World.Root.FindAll<Text>().Exists(static text => text.Value.Contains("Files of the game are damaged")));
    }

    [Theory]
    [InlineData(true, 7)]
    [InlineData(false, 1)]
    public void An_unreadable_save_is_reported_and_an_earlier_one_goes_on(bool hasCopy, int level)
    {
        string key;
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.GoTo(7);
            key = RecordKeeper.MakeKey(Global.Notes!.ID);
        }
        var (copy, sound) = (Path.Combine(_folder, "store.copy.db"), File.ReadAllBytes(Path.Combine(_folder, "store.db")));
        using (var store = new KeyValueStore(_folder)) store.Set(key, "{\"level\":9,\"coi");
        // On a slow machine, the store was open long enough to make a copy by itself.
        if (hasCopy) File.WriteAllBytes(copy, sound);
        else File.Delete(copy);

        using var next = new Visitor(_folder);
        next.Until(static () => Visitor.Popup == PopupID.General);
        // While the message is open, no new copy may replace the earlier one.
        Assert.False(next.World.Get<KeyValueStore>().MakesCopies);
        next.Tap("ok");
        next.Until(static () => Global.Player is not null);
        Assert.True(next.World.Get<KeyValueStore>().MakesCopies);
        Assert.Equal(level, Visitor.Player.Level);
    }

    /// <summary>Starts a level that costs a life, without the daily bonus, which would pay for it.</summary>
    static void StartLevelThatCosts(Visitor visitor)
    {
        visitor.GoTo(LevelThatCosts, ContentsOpenType.PonyRace);
        visitor.StartLevel();
    }
}
