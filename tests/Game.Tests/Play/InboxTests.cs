using Fernwick;

namespace Game.Tests;

public sealed class InboxTests
{
    static PlayerRecord Record => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;

    [Fact]
    public void A_touch_on_the_full_counter_of_lives_leads_to_those_in_the_inbox()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        LevelFare.Life.Add(Record, 2);
        LevelFare.Life.PutIntoInbox(Record, "merge_element.4.0.name.210406");
        visitor.GoTo(7, ContentsOpenType.ForestLeague);
        visitor.LookAround();
        // The letters can be taken as energy, but the badge doesn't count them.
        var badge = visitor.World.Root.Find<UILobbyPanelMenu>()!.Node.Find("inbox")!.Find("badge")!;
        Assert.False(badge.Active);
        visitor.Tap("heart");
        visitor.Until(static () => PageManager.I.GetCurrPageData()!.Page is UINewLobby lobby
            && lobby.GetFocusedPanelID() == PanelID.LobbyInbox);
        visitor.Wait(1);
        var waiting = Visitor.Player.SurplusLifeDataList.Count;
        Assert.True(waiting > 0);
        Assert.Contains(StringDataManager.I.GetString("merge_element.4.0.letter.210406"),
            visitor.World.Root.Find<UISurplusLifeList>()!.Node.FindAll<Text>().Select(static text => text.Value));
        Assert.Null(visitor.Find("take"));

        // Only the button gives the life away for energy, not the rest of the letter.
        var energy = Visitor.Player.Record.GetEnergy();
        visitor.Tap(visitor.Find("full")!.Parent!.Find("words")!);
        visitor.Wait(1);
        Assert.Equal(waiting, Visitor.Player.SurplusLifeDataList.Count);
        visitor.Tap("swap");
        visitor.Wait(1);
        waiting--;
        Assert.Equal((5, waiting, energy + ASurplusList.EnergyFor(1)),
            (Visitor.Player.GetLife(), Visitor.Player.SurplusLifeDataList.Count, Visitor.Player.Record.GetEnergy()));
        Record.rewardedUserAssetData.life = 3;
        Global.UpdatePlayer(Record.Clone());
        visitor.Wait(0.1f);
        Assert.Equal((true, "2"), (badge.Active, badge.Find("number")!.Require<Text>().Value));
        // Take the second letter before the life of the first one has arrived.
        for (var i = 1; i <= 2; i++)
            visitor.Tap(visitor.World.Root.Find<UISurplusLifeList>()!.GetUnit(i)!.Node.Find("take")!.Rect!.WorldBox.Center);
        visitor.Wait(1);
        Assert.False(badge.Active);
        Assert.Equal((5, waiting - 2), (Visitor.Player.GetLife(), Visitor.Player.SurplusLifeDataList.Count));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>`opened`: letters whose gift has already arrived.</summary>
    [Theory]
    [InlineData(3, 2, 0, "2")]
    [InlineData(4, 2, 1, "1")]
    [InlineData(5, 2, 0, "")]
    [InlineData(3, 0, 2, "")]
    public void The_badge_of_the_inbox_counts_the_letters_that_there_is_room_for(int lives, int closed, int opened, string expected)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        var badge = visitor.World.Root.Find<UILobbyPanelMenu>()!.Node.Find("inbox")!.Find("badge")!;
        Visitor.ChangeRecord(record =>
        {
            (record.rewardedUserAssetData.life, record.surplusLifeDataList, record.openedLetters) = (lives, [], []);
            for (var i = 0; i < closed; i++) LevelFare.Life.PutIntoInbox(record);
            LevelFare.Life.KeepOpened(record, opened, "merge_element.4.0.name.210406", asEnergy: true);
        });
        visitor.Wait(0.1f);
        Assert.Equal(expected, badge.Active ? badge.Find("number")!.Require<Text>().Value : "");
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Stories go on, even after an old letter without a number. Visitors write again when their building is built again.</summary>
    [Fact]
    public void A_visitor_who_writes_often_has_a_new_text_each_time()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var record = new PlayerRecord { surplusLifeDataList = [new() { source = "daily_quest.painter.title" }] };
        string? Write(string source)
        {
            LevelFare.Life.KeepOpened(record, 1, source);
            return Letters.FindTextID(source, record.openedLetters[^1].number);
        }

        Assert.Equal(["daily_quest.cook.letter", "daily_quest.cook.letter_1", "daily_quest.cook.letter_2", "daily_quest.cook.letter_3",
                "daily_quest.cook.letter"],
            Enumerable.Range(0, 5).Select(_ => Write("daily_quest.cook.title")));
        Assert.Equal("daily_quest.painter.letter_1", Write("daily_quest.painter.title"));
        Assert.Equal("merge_element.4.0.letter.210406", Write("merge_element.4.0.name.210406"));
        record.builtEpisodeID = 5;
        Assert.Equal("merge_element.letter_again_0", Write("merge_element.4.0.name.210406"));
    }

    /// <summary>Letters first name what the player has just done. No text comes twice while there is a new one.</summary>
    [Fact]
    public void Letters_tell_of_what_the_player_has_done()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var record = new PlayerRecord { surplusLifeDataList = [] };
        string Write(string source)
        {
            LevelFare.Life.KeepOpened(record, 1, source);
            var letter = record.openedLetters[^1];
            return letter.about != "" ? $"{letter.about} {letter.rival}".Trim() : Letters.FindTextID(source, letter.number)!;
        }

        record.NoteFeat(Feat.Race, "Rowan");
        record.NoteFeat(Feat.Building);
        // The first letter of each visitor and all parts of a story come anyway, and so do thanks for a fulfilled wish.
        Assert.Equal(["league.letter", "inbox.letter.race Rowan", "merge_element.4.0.letter.210406", "daily_quest.cook.letter",
                "daily_quest.cook.letter_1", "inbox.letter.building", "league.letter_1"],
            ((string[])["league.title", "league.title", "merge_element.4.0.name.210406", "daily_quest.cook.title", "daily_quest.cook.title",
                "league.title", "league.title"]).Select(Write));
        List<string> read = [];
        for (var i = 0; i < 4; i++)
        {
            record.NoteFeat(Feat.Picture);
            read.Add(Write("league.title"));
        }
        Assert.Equal(["inbox.letter.picture", "inbox.letter.picture_1", "inbox.letter.picture_2", "league.letter_2"], read);
        Assert.Equal("inbox.letter.picture", Write("league.title"));
    }

    /// <summary>The counter falls from 8 to 5: one message says why, and where the other lives are.</summary>
    [Fact]
    public void When_the_room_for_more_lives_ends_a_message_says_where_they_are()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
        {
            record.surplusLifeDataList = [];
            for (var i = 0; i < 2; i++) LevelFare.Life.PutIntoInbox(record);
            record.rewardedUserAssetData.life = 8;
        });
        visitor.ComeIn();
        visitor.Until(static () => ToastManager.I.IsShowing);
        Assert.Equal("You’re back to 5 lives at most.\n2 lives wait in your inbox for later\n1 life became 5 minutes without limit",
            ToastManager.I.Node.FindAll<TweeningToastMessage>(false).Single().Message);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Older letters never hide a new one.</summary>
    [Fact]
    public void New_letters_are_on_top_even_if_their_gift_has_already_arrived()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
        {
            (record.surplusLifeDataList, record.openedLetters) = ([], []);
            LevelFare.Life.PutIntoInbox(record, "league.title");
        });
        Assert.Equal(["league.title"], Read());
        visitor.Wait(0.1f);
        Visitor.ChangeRecord(static record => LevelFare.Life.KeepOpened(record, 1, "daily_quest.cook.title"));
        Assert.Equal(["daily_quest.cook.title", "league.title"], Read());
        Assert.Equal(["league.title", "daily_quest.cook.title"], Read());
        Assert.Empty(visitor.Errors);

        string[] Read()
        {
            visitor.Tap("inbox");
            visitor.Wait(1);
            var list = visitor.World.Root.Find<UISurplusLifeList>()!;
            string[] sources = [.. Enumerable.Range(0, list.GetDataCount()).Select(i => list.GetData(i).Source)];
            visitor.Tap("toFair");
            visitor.Wait(1);
            return sources;
        }
    }

    [Fact]
    public void A_new_letter_is_noticed_even_if_the_last_one_was_read_while_the_clock_was_ahead()
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => (record.surplusLifeDataList, record.openedLetters) = ([], []));
        var now = clock.Now;
        clock.Now = now.AddDays(9);
        Assert.Equal("league.title", ReadNew("league.title"));
        clock.Now = now.AddMinutes(1);
        Assert.Equal("daily_quest.cook.title", ReadNew("daily_quest.cook.title"));
        Assert.Null(UILobbyInboxPanel.FindUnread(Visitor.Player));
        Assert.Empty(visitor.Errors);

        // Returns the sender of the letter on top.
        string ReadNew(string sender)
        {
            Visitor.ChangeRecord(record => LevelFare.Life.KeepOpened(record, 1, sender));
            Assert.Equal(sender, UILobbyInboxPanel.FindUnread(Visitor.Player)?.source);
            visitor.Tap("inbox");
            visitor.Wait(1);
            var top = visitor.World.Root.Find<UISurplusLifeList>()!.GetData(0).Source;
            visitor.Tap("toFair");
            visitor.Wait(1);
            return top;
        }
    }

    [Fact]
    public void Visitors_who_missed_the_player_look_different()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        string[] senders = ["missed_you.lamplighter.title", "missed_you.baker.title", "missed_you.cashier.title"];
        Assert.Equal(senders.Length, senders.Select(static sender => Portraits.FaceOf(sender)).Distinct().Count());
    }

    /// <summary>The portrait doesn't depend on the other letters in the inbox.</summary>
    [Fact]
    public void A_letter_keeps_its_portrait()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        string[] sources = [.. DataManager.I.GetDatas<GameRewardData>().Select(static row => row.surplusSourceID)
            .Where(static source => Letters.IsFromBuilding(source)).Take(9)];
        Picture FaceOfLast(int count)
        {
            Visitor.ChangeRecord(record =>
            {
                (record.surplusLifeDataList, record.openedLetters) = ([], []);
                foreach (var source in sources[^count..]) LevelFare.Life.PutIntoInbox(record, source);
            });
            visitor.Tap("inbox");
            visitor.Wait(1);
            var face = visitor.World.Root.Find<UISurplusLifeList>()!.GetUnit(0)!.Node.Find("face")!.Find<Image>()!.Picture;
            visitor.Tap("toFair");
            visitor.Wait(1);
            return face!;
        }

        Assert.Single(Enumerable.Range(1, 9).Select(FaceOfLast).Distinct());
    }

    /// <summary>Players who have all lives would otherwise think that the new one is lost.</summary>
    [Fact]
    public void A_life_with_a_letter_visibly_flies_into_the_inbox()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.ForestLeague);
        visitor.LookAround();
        UIReward.Show("", new() { surplusHeart = 1 });
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(2);
        visitor.Tap("claim");
        visitor.Until(static () => UIFlyingIcon.IsAnyUnderWay);
        var last = Vector2.Zero;
        while (UIManager.I.EffectParent.Find<UIFlyingIcon>(false) is { } icon)
        {
            last = icon.Node.WorldPosition;
            visitor.Wait(0.02f);
        }
        var inbox = visitor.World.Root.Find<UILobbyPanelMenu>()!.Node.Find("inbox")!;
        Assert.True(inbox.Rect!.WorldBox.Contains(last), $"{last}");
        Assert.Empty(visitor.Errors);
    }

    /// <summary>`held`: energy that the player has before. The letter brings the same amount in any case.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(300)]
    public void A_life_that_has_no_room_can_be_taken_as_energy(int held)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        LevelFare.Life.PutIntoInbox(Record);
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        Visitor.ChangeRecord(record => record.AddEnergy_Rewarded(held - record.GetEnergy()));
        visitor.Tap("inbox");
        visitor.Wait(1);
        var (lives, purse, letters) = (Visitor.Player.GetLife(), Visitor.Player.GetCoin(), Visitor.Player.SurplusLifeDataList.Count);
        Assert.Equal("+10", visitor.Find("swap")!.Find("gain")!.Find("count")!.Require<Text>().Value);
        visitor.Tap("swap");
        visitor.Wait(1);
        Assert.Equal((lives, held + 10, purse, letters - 1),
            (Visitor.Player.GetLife(), Visitor.Player.GetEnergy(), Visitor.Player.GetCoin(), Visitor.Player.SurplusLifeDataList.Count));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Players needn't buy energy that waits in the inbox. But letters bring no energy while there is room for their lives.</summary>
    [Theory]
    [InlineData(5, 20)]
    [InlineData(4, 0)]
    public void Players_without_energy_are_offered_their_letters(int lives, int energy)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        foreach (var line in (string[])["setsurplusheart 2", "setenergy 0", $"setlife {lives}"])
        {
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = line });
            visitor.Wait(0.3f);
        }
        AEnergyOffer.Show();
        visitor.Wait(1);
        if (energy > 0) visitor.Tap("swap");
        else Assert.Null(visitor.Find("swap"));
        visitor.Wait(1);
        Assert.Equal((energy, 2 - energy / 10, energy == 0), (Visitor.Player.GetEnergy(), Visitor.Player.SurplusLifeDataList.Count,
            Visitor.Popup == PopupID.NotEnoughEnergy));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>All letters together bring the sum on the button, even if the first one leads to plenty of energy.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(295)]
    public void All_letters_can_be_taken_as_energy_one_after_the_other(int held)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        for (var i = 0; i < 3; i++) LevelFare.Life.PutIntoInbox(Record);
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        Visitor.ChangeRecord(record =>
        {
            LevelFare.Life.KeepOpened(record, 1, "merge_element.4.0.name.210406");
            record.AddEnergy_Rewarded(held - record.GetEnergy());
        });
        visitor.Tap("inbox");
        visitor.Wait(1);
        int Letters() => Record.surplusLifeDataList!.Count;
        int Worth() => Record.GetEnergy() + Letters() * ConstDataManager.I.Data.surplusEnergy;
        var (worth, seen) = (Worth(), new HashSet<int> { Letters() });
        Assert.True(Letters() > 2);
        Assert.Equal($"+{Letters() * ConstDataManager.I.Data.surplusEnergy}", visitor.Find("all")!.Find("energy")!.Require<Text>().Value);
        visitor.Tap("all");
        visitor.Until(() =>
        {
            seen.Add(Letters());
            return Worth() != worth || Letters() == 0;
        });
        Assert.Equal((worth, seen.Max() + 1), (Worth(), seen.Count));
        visitor.Wait(1);
        Assert.Null(visitor.Find("all"));
        Assert.Equal(StringDataManager.I.GetString("inbox.all_opened"), visitor.Find("hint")!.Find<Text>()!.Value);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Each letter says what it has brought while the player looks.
    /// Later, letters from visitors can be read again, and say when they came.</summary>
    [Fact]
    public void Opened_letters_stay_in_their_place_and_are_kept()
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(7, ContentsOpenType.Merge);
        visitor.LookAround();
        Visitor.ChangeRecord(static record =>
        {
            (record.surplusLifeDataList, record.openedLetters) = ([], []);
            LevelFare.Life.KeepOpened(record, 1, "league.title");
        });
        Assert.Equal(["Forest League: +5 minutes without limit"], Read());
        clock.Now = clock.Now.AddDays(1);
        Visitor.ChangeRecord(static record =>
        {
            LevelFare.Life.PutIntoInbox(record, "merge_element.4.0.name.210406");
            LevelFare.Life.PutIntoInbox(record);
            LevelFare.Life.PutIntoInbox(record, "daily_quest.cook.title");
        });
        string[] names = ["A cook’s wish", "Kept for you", StringDataManager.I.GetString("merge_element.4.0.name.210406")];
        Assert.Equal([.. names.Select(static name => $"{name}: It brought you 10 energy."), "Forest League: Yesterday"], Read("all"));
        Assert.Equal([$"{names[0]}: Today", $"{names[2]}: Today", "Forest League: Yesterday"], Read());
        clock.Now = clock.Now.AddDays(30);
        Assert.Equal([$"{names[0]}: Earlier", $"{names[2]}: Earlier", "Forest League: Earlier"], Read());
        Assert.Empty(visitor.Errors);

        string[] Read(string button = "")
        {
            visitor.Tap("inbox");
            visitor.Wait(1);
            var list = visitor.World.Root.Find<UISurplusLifeList>()!;
            if (button != "")
            {
                visitor.Tap(button);
                visitor.Until(() => list.CountClosed() == 0);
                visitor.Wait(1);
            }
            string[] said = [.. Enumerable.Range(0, list.GetDataCount()).Select(i => list.GetUnit(i)!.Node)
                .Select(static row => $"{Say(row, "source")}: {Say(row, "keptSince")}{Say(row, "brought")}")];
            visitor.Tap("toFair");
            visitor.Wait(1);
            return said;
        }

        static string Say(Node row, string name) => row.Find(name) is { IsActive: true } node ? node.Find<Text>()!.Value : "";
    }

    [Fact]
    public void After_the_last_level_the_inbox_has_tickets()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        LevelFare.Ticket.PutIntoInbox(Record, "merge_element.4.0.name.210406");
        visitor.GoTo(9999, ContentsOpenType.GrandCarnival);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => record.rewardedUserAssetData.ticket = 2);
        visitor.Tap("inbox");
        visitor.Wait(1);
        Assert.Equal(2, Visitor.Counted(CurrencyType.Ticket));
        // A touch on the letter takes the ticket, like a touch on its button.
        visitor.Tap(visitor.World.Root.Find<UITicketsInboxList>()!.GetUnit(0)!.Node);
        visitor.Wait(3);
        Assert.Equal((3, 0), (Visitor.Counted(CurrencyType.Ticket), Visitor.Player.SurplusTicketDataList.Count));
        // At the fair, the top bar counts tickets, as the next level takes one. On the island, it counts energy instead.
        visitor.Tap("toFair");
        visitor.Wait(1);
        Assert.Equal((3, null), (Visitor.Counted(CurrencyType.Ticket), TopBar.I.UITopBar!.GetItem(CurrencyType.Life)));
        visitor.World.Root.Find<UINewLobby>()!.GoToMerge();
        visitor.Until(() => visitor.World.Root.Find<UILobbyMainPanel>()!.IsMergeMode());
        Assert.Null(TopBar.I.UITopBar!.GetItem(CurrencyType.Ticket));
        Assert.Empty(visitor.Errors);
    }
}
