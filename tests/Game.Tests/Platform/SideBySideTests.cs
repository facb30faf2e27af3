using Fernwick;

namespace Game.Tests;

/// <summary>Cases in which players once lost what they had won on another computer, or had paid for.</summary>
public sealed class SideBySideTests(CloudServers servers) : TwoComputers(servers)
{
    readonly CloudServers _servers = servers;

    [ServerFact]
    public void While_the_game_runs_the_other_computers_progress_arrives()
    {
        using var a = Start(first);
        BeginAt(a, 7);
        SignIn(a, "dora");
        Settle(a);
        a.StartLevel();
        PlayElsewhere(a, () =>
        {
            using var b = Start(second);
            BeginAt(b, 3);
            SignIn(b, "dora");
            Assert.Equal(7, Visitor.Player.Level);
            GoTo(b, 12);
            Settle(b);
        });
        a.World.Input.MovePointer(new(300, 1500));
        // The new progress interrupts no level.
        var later = a.World.Clock.RealNow + 30;
        Wait(a, () => a.World.Clock.RealNow > later);
        Assert.Equal((PageID.InGame, InGameState.Play), (Visitor.Page, a.Level.State));
        a.Level.GiveUp(static () => { });
        a.Level.ExitInGame();
        Wait(a, static () => Global.Player?.Level == 12);
        Settle(a);
        GoTo(a, 13);
        Settle(a);
        Assert.Equal(13, Stored.level);
    }

    /// <summary>The laptop is closed in the middle of a level, after the player has paid for more moves.</summary>
    [ServerFact]
    public void More_moves_cost_nothing_if_their_level_is_won_on_another_computer()
    {
        var (price, coins) = (0, 0);
        using (var laptop = Start(first))
        {
            BeginAt(laptop, 7);
            SignIn(laptop, "lea");
            WinMuch(laptop);
            Visitor.ChangeRecord(static record => record.isNextContinueFree = false);
            laptop.StartLevel();
            laptop.TapBoard();
            laptop.Until(() => laptop.Level.Logic.IsAtRest);
            coins = Record.GetCoin();
            Ask(laptop, ProtocolID.ContinueInGame, new Protocol_ContinueInGame.RequestParam());
            price = coins - Record.GetCoin();
            Wait(laptop, static () => !RecordKeeper.I.NotesOn(Global.Notes!.ID).isNew && CloudLink.I.Seen.Record?.Knows(Record) is true);
        }
        using (var tablet = Start(second))
        {
            BeginAt(tablet, 3);
            SignIn(tablet, "lea");
            GoTo(tablet, 8);
            Settle(tablet);
            coins = Record.GetCoin();
        }
        Visit(second, Nowhere, static tablet => GoTo(tablet, 9));
        Visit(first, null, _ => Assert.Equal((true, 8, coins + price), (price > 0, Record.level, Record.GetCoin())));
        // The laptop was only opened, so the tablet's progress is not the second of two games.
        Visit(second, null, static _ => Assert.Equal((9, false), (Record.level, RecordKeeper.I.NotesOn(Global.Notes!.ID).isAsideNews)));
    }

    /// <summary>Another computer has won levels. The network is so slow that the game restarts with them before the player is signed out.</summary>
    [ServerFact]
    public void A_slow_sign_out_breaks_off_no_level()
    {
        using var network = new BadNetwork(_servers.Address);
        using var isFast = new ManualResetEventSlim();
        using var a = Start(first, network.Address);
        BeginAt(a, 7);
        SignIn(a, "lou");
        Settle(a);
        network.Answer = "";
        PlayElsewhere(a, () =>
        {
            using var b = Start(second);
            BeginAt(b, 3);
            SignIn(b, "lou");
            GoTo(b, 12);
            Settle(b);
        });
        a.World.Enter();
        OpenSettings(a);
        a.Tap("first");
        a.Wait(0.5f);
        var questions = 0;
        network.Drops = path =>
        {
            if (path.Contains("Meet") && Interlocked.Increment(ref questions) > 1) isFast.Wait();
            return false;
        };
        network.Answer = null;
        a.Tap("yes");
        Wait(a, static () => Visitor.Page == PageID.LoadingRefresh);
        a.Wait(20);
        Assert.Equal(PageID.Intro, Visitor.Page);
        isFast.Set();
        Wait(a, static () => Visitor.Popup == PopupID.General);
        a.Tap("ok");
        Wait(a, static () => Visitor.Page == PageID.NewLobby);
        Assert.Equal((false, 12), (CloudLink.I.IsSignedIn, Record.level));
        Assert.Empty(a.Errors);
    }

    /// <summary>The server of a friend learns nothing of the account. Progress and deletions there wait for the account's own server.</summary>
    [ServerFact]
    public void An_account_is_offline_while_the_game_uses_another_server()
    {
        using var friends = new CloudServers();
        using var network = new BadNetwork(friends.Address);
        using (var a = Start(first))
        {
            BeginAt(a, 7);
            SignIn(a, "fay");
            Settle(a);
        }
        using (var a = Start(first, network.Address))
        {
            a.Enter();
            GoTo(a, 9);
            Wait(a, static () => CloudLink.I.IsPassRefused);
            Assert.Equal((9, false), (Visitor.Player.Level, CloudLink.I.IsFirstSyncCompleted));
            // That server can't say either that the player's ID belongs to somebody else.
            var id = Visitor.Player.UserUID!;
            Wait(a, () => !CloudLink.I.TakeOtherID(id));
            Assert.Equal(id, Visitor.Player.UserUID);
            Assert.Equal(7, Stored.level);
        }
        using (var a = Start(first))
        {
            a.Enter();
            Settle(a);
            Assert.Equal((9, 9), (Visitor.Player.Level, Stored.level));
        }
        using (var a = Start(first, network.Address))
        {
            a.Enter();
            CloudLink.I.DeleteAccount();
            Wait(a, static () => !CloudLink.I.HasDebts);
            Assert.NotEmpty(PlatformData.Load().debts);
        }
        Assert.False(network.HasSeenAccounts);
        using (var a = Start(first))
        {
            a.Enter();
            Wait(a, static () => PlatformData.Load().debts.Count == 0);
        }
    }

    /// <summary>On a server that refuses the pass, the player has to sign in again. Any other account would mix the games of two players.</summary>
    [ServerFact]
    public void A_second_sign_in_only_succeeds_with_the_same_account()
    {
        using var friends = new CloudServers();
        using (var b = Start(second, friends.Address))
        {
            BeginAt(b, 12);
            SignIn(b, "gil");
            Settle(b);
        }
        using (var a = Start(first))
        {
            BeginAt(a, 7);
            SignIn(a, "fred");
            Settle(a);
        }
        using (var a = Start(first, friends.Address))
        {
            a.Enter();
            Wait(a, static () => CloudLink.I.IsPassRefused && CloudLink.I.Providers.Find("Beech") is not null);
            OpenSettings(a);
            a.Tap("first");
            Wait(a, () => a.World.App.OpenedAddress != "");
            _ = friends.SignInAs("gil", a.World.App.OpenedAddress);
            // The game only asks whether to leave the present account.
            Wait(a, static () => Visitor.Popup == PopupID.MsgConfirm);
            Assert.Equal((7, true), (Record.level, CloudLink.I.IsPassRefused));
        }
        Visit(first, null, static _ => Assert.Equal(7, Record.level));
        using (var b = Start(second, friends.Address))
        {
            b.Enter();
            Settle(b);
            Assert.Equal(12, Record.level);
        }
    }

    /// <summary>The player cancels when the browser has finished, but the server hasn't answered yet.</summary>
    [ServerFact]
    public void A_sign_in_cancelled_at_the_last_moment_changes_nothing()
    {
        using (var a = Start(first))
        {
            BeginAt(a, 7);
            SignIn(a, "hal");
            Settle(a);
        }
        using var network = new BadNetwork(_servers.Address);
        using var isCancelled = new ManualResetEventSlim();
        var isAsked = false;
        network.Drops = question =>
        {
            if (!question.EndsWith("/account/sign-in")) return false;
            isAsked = true;
            isCancelled.Wait();
            return false;
        };
        using var b = Start(second, network.Address);
        BeginAt(b, 3);
        var player = Global.Notes!.ID;
        Wait(b, static () => CloudLink.I.Providers.Find("Beech") is not null);
        OpenSettings(b);
        b.Tap("first");
        Wait(b, () => b.World.App.OpenedAddress != "");
        _ = _servers.SignInAs("hal", b.World.App.OpenedAddress);
        Wait(b, () => isAsked);
        b.Tap("ok");
        isCancelled.Set();
        var later = b.World.Clock.RealNow + 5;
        Wait(b, () => b.World.Clock.RealNow > later && !CloudLink.I.HasDebts);
        Assert.Equal((player, 3, false), (Global.Notes!.ID, Record.level, CloudLink.I.IsSignedIn));
        Assert.Empty(b.Errors);
    }

    /// <summary>Plays on another computer, however long that takes, while this game stays open.</summary>
    static void PlayElsewhere(Visitor here, Action play)
    {
        Exception? error = null;
        var other = new Thread(() => error = Xunit.Record.Exception(play));
        other.Start();
        for (; other.IsAlive; Thread.Sleep(5)) here.Wait(1 / 60f);
        Assert.Null(error);
    }

    [ServerTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_late_network_at_the_start_loses_no_progress(bool isLate)
    {
        using var network = new BadNetwork(_servers.Address);
        var name = $"eve{isLate}";
        using (var a = Start(first, network.Address))
        {
            BeginAt(a, 7);
            SignIn(a, name);
            Settle(a);
        }
        int coins;
        using (var b = Start(second))
        {
            BeginAt(b, 3);
            SignIn(b, name);
            coins = WinMuch(b);
            Settle(b);
        }
        if (isLate) network.Answer = "";
        using (var a = Start(first, network.Address))
        {
            a.Enter();
            network.Answer = null;
            Settle(a);
            Assert.Equal((coins, coins), (Record.GetCoin(), Stored.GetCoin()));
            Assert.Empty(OtherGames.All.FindAll(static game => game.level == 7));
        }
    }

    [ServerFact]
    public void A_minimised_game_gets_the_progress_of_the_other_computer_when_it_is_back()
    {
        using var a = Start(first);
        BeginAt(a, 7);
        SignIn(a, "fay");
        Settle(a);
        a.World.App.Pause(true);
        var coins = 0;
        Clock.Now = Clock.Now.AddHours(1);
        PlayElsewhere(a, () =>
        {
            using var b = Start(second);
            BeginAt(b, 3);
            SignIn(b, "fay");
            coins = WinMuch(b);
            Settle(b);
        });
        Clock.Now = Clock.Now.AddHours(1);
        a.World.Enter();
        a.World.Input.MovePointer(new(300, 1500));
        a.World.App.Pause(false);
        Wait(a, () => Record.GetCoin() == coins);
        Settle(a);
        Assert.Equal(coins, Stored.GetCoin());
    }

    [ServerTheory]
    [InlineData(0)]
    [InlineData(10)]
    public void A_clock_that_is_ahead_loses_no_progress(int hours)
    {
        var (name, ahead) = ($"gus{hours}", new MovedClock(Clock.Now.AddHours(hours)));
        using (var a = Start(first, clock: ahead))
        {
            BeginAt(a, 7);
            SignIn(a, name);
            Settle(a);
        }
        int coins;
        using (var b = Start(second))
        {
            BeginAt(b, 3);
            SignIn(b, name);
            coins = WinMuch(b);
            Settle(b);
        }
        using (var a = Start(first, clock: ahead))
        {
            a.Enter();
            Settle(a);
            Assert.Equal(coins, Record.GetCoin());
            coins = WinMuch(a);
            Settle(a);
        }
        using (var b = Start(second))
        {
            b.Enter();
            Settle(b);
            Assert.Equal(coins, Record.GetCoin());
        }
    }

    /// <summary>Ines signs in on the computer on which Jan was signed in. If `isLost`,
    /// the message that signs Jan out gets lost at first. Later he deletes his own account.</summary>
    [ServerTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Deleting_an_account_deletes_no_other_one(bool isLost)
    {
        using var network = new BadNetwork(_servers.Address);
        var (ines, jan) = ($"ines{isLost}", $"jan{isLost}");
        using (var own = Start(first))
        {
            BeginAt(own, 7);
            SignIn(own, ines);
            Settle(own);
        }
        using (var jans = Start(second, network.Address))
        {
            BeginAt(jans, 6);
            SignIn(jans, jan);
            Settle(jans);
            if (isLost) network.Drops = static path => path.Contains("End");
            SignOut(jans);
            network.Drops = null;
            SignIn(jans, ines);
            Assert.Equal(7, Visitor.Player.Level);
            GoTo(jans, 8);
            Settle(jans);
        }
        using (var jans = Start(third))
        {
            BeginAt(jans, 3);
            SignIn(jans, jan);
            Assert.Equal(6, Visitor.Player.Level);
            CloudLink.I.DeleteAccount();
            Wait(jans, static () => !CloudLink.I.HasDebts);
            Assert.Equal(3, Record.level);
        }
        using (var own = Start(first))
        {
            own.Enter();
            Settle(own);
            Assert.Equal((8, 8, true), (Visitor.Player.Level, Stored.level, CloudLink.I.IsSignedIn));
        }
    }

    [ServerFact]
    public void Signing_out_works_even_if_a_message_to_the_server_is_lost()
    {
        using var network = new BadNetwork(_servers.Address);
        using var a = Start(first, network.Address);
        BeginAt(a, 7);
        SignIn(a, "kim");
        Settle(a);
        var lost = 0;
        network.Drops = path => path.Contains("Meet") && Interlocked.Increment(ref lost) == 1;
        SignOut(a);
        Assert.False(CloudLink.I.IsSignedIn);
    }

    /// <summary>Hana signs in on the computer of her brother, who has more progress and no account.
    /// Both keep their own games, and she may take his.</summary>
    [ServerFact]
    public void An_account_survives_a_sign_in_on_somebody_elses_computer()
    {
        int coins;
        string hana;
        using (var own = Start(first))
        {
            BeginAt(own, 7);
            SignIn(own, "hana");
            coins = WinMuch(own);
            Settle(own);
            hana = Record.userUID!;
        }
        using (var brothers = Start(second))
        {
            BeginAt(brothers, 9);
            SignIn(brothers, "hana");
            Settle(brothers);
            Assert.Equal((7, coins, hana), (Record.level, Record.GetCoin(), Record.userUID));
            Assert.Equal([9], OtherGames.All.Select(static game => game.level));
            SignOut(brothers);
            Assert.Equal(9, Record.level);
        }
        using (var own = Start(first))
        {
            own.Enter();
            Settle(own);
            Assert.Equal((7, coins, hana), (Record.level, Record.GetCoin(), Record.userUID));
        }
    }

    /// <summary>After the purchase, both computers only play on. An old fault paid the pack again each time.</summary>
    [ServerFact]
    public void A_pack_bought_offline_is_paid_once()
    {
        foreach (var folder in (string[])[first, second])
        {
            using var visitor = Start(folder);
            BeginAt(visitor, 7);
            SignIn(visitor, "spender");
            Settle(visitor);
        }
        var (expected, places) = (0, 0);
        Visit(second, Nowhere, visitor =>
        {
            expected = Record.GetCoin() + 75;
            Ask(visitor, ProtocolID.PurchaseShopItem,
                new Protocol_PurchaseShopItem.RequestParam { productID = "fernwick.coins_1", transactionID = "receipt 1" });
        });
        for (var round = 0; round < 3; round++)
        {
            Visit(first, null, visitor => Ask(visitor, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = $"Clover {round}" }));
            Visit(second, null, visitor =>
            {
                var before = Record.GetCoin();
                Ask(visitor, ProtocolID.MergeSystem_AddElementInventorySlot, new Protocol_MergeSystem_AddElementInventorySlot.RequestParam());
                places += before - Record.GetCoin();
            });
        }
        Visit(first, null, _ =>
        {
            Assert.True(places > 0);
            Assert.Equal((expected - places, 1), (Record.GetCoin(), Record.purchasedShopItemDataList!.Count));
        });
    }

    void Visit(string folder, string? address, Action<Visitor> play)
    {
        using var visitor = Start(folder, address);
        visitor.Enter();
        if (address is null) Settle(visitor);
        play(visitor);
        if (address is null) Settle(visitor);
        Clock.Now = Clock.Now.AddMinutes(5);
    }

    /// <summary>Two games went on side by side. The one with more progress goes on, and the player is told of the other one.</summary>
    [ServerFact]
    public void The_other_one_of_two_games_is_kept_and_can_be_chosen()
    {
        using (var a = Start(first))
        {
            BeginAt(a, 7);
            SignIn(a, "ida");
            Settle(a);
        }
        using (var b = Start(second))
        {
            BeginAt(b, 3);
            SignIn(b, "ida");
            GoTo(b, 12);
            Settle(b);
        }
        Visit(first, Nowhere, static a => GoTo(a, 9));
        using (var a = Start(first))
        {
            a.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
            Assert.Equal(12, Record.level);
            // The player has not answered, so the game asks once more.
            CloudLink.ShowRefreshLoading();
            Wait(a, static () => Visitor.Page == PageID.LoadingRefresh);
            a.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
            a.Tap("yes");
            a.Until(static () => Visitor.Popup == PopupID.OtherGames);
            a.Tap("take");
            Wait(a, static () => Visitor.Page == PageID.LoadingRefresh);
            Wait(a, static () => Visitor.Page == PageID.NewLobby);
            Settle(a);
            Assert.Equal((9, 9), (Record.level, Stored.level));
            Assert.Equal([12], OtherGames.All.Select(static game => game.level));
        }
        // The other computer says so, too.
        Visit(second, null, static _ => Assert.Equal((9, true), (Record.level, RecordKeeper.I.NotesOn(Global.Notes!.ID).isAsideNews)));
        // Two people may take turns. Copies of the same game would push out all others.
        for (var i = 0; i < 2; i++)
        {
            Visit(second, null, b => Take(b, 12));
            Visit(first, null, a => Take(a, 9));
        }
        Visit(first, null, static _ => Assert.Equal([12], OtherGames.All.Select(static game => game.level)));
    }

    /// <summary>A guest who has signed in here goes on at home, or somebody has copied a pass:
    /// the account's record changes before each question of the game.</summary>
    [ServerFact]
    public void The_player_can_sign_out_while_somebody_else_writes_the_record_all_the_time()
    {
        using var network = new BadNetwork(_servers.Address);
        using var guest = new RemoteCloud(new(_servers.Address), "", static _ => { });
        using var visitor = Start(first, network.Address);
        BeginAt(visitor, 7);
        SignIn(visitor, "gus");
        Settle(visitor);
        guest.SignIn().GetAwaiter().GetResult();
        guest.AccountPass = guest.SignIn("Acorn", _servers.Prove("gus", guest)).GetAwaiter().GetResult()!.Pass;
        var writes = 0;
        network.Drops = _ =>
        {
            var there = guest.Ask(new(AccountDeed.Meet, guest.AccountPass, 0)).GetAwaiter().GetResult();
            if (there.Record is null) return false;
            var next = PlayerRecord.FromCloud(there.Record);
            next.line = PlayerRecord.Join(next.line, new PlayerRecord.Sending { run = "guest", number = ++writes });
            guest.Ask(new(AccountDeed.Meet, guest.AccountPass, 0) { Stamp = there.Stamp, Record = next.ToCloud() }).GetAwaiter().GetResult();
            return false;
        };
        bool? isDone = null;
        CloudLink.I.SignOut(done => isDone = done);
        Wait(visitor, () => isDone is not null);
        Assert.Equal((true, false), (isDone, CloudLink.I.IsSignedIn));
    }

    /// <summary>Somebody else's game, with more progress, was left at a computer at which Anna signs in.
    /// She wins a level of her own there, and tries the other game.</summary>
    [ServerFact]
    public void A_game_stays_at_home_if_the_player_takes_a_better_one_elsewhere()
    {
        using (var home = Start(first))
        {
            BeginAt(home, 7);
            SignIn(home, "ann");
            Settle(home);
        }
        using (var school = Start(second))
        {
            BeginAt(school, 12);
            SignIn(school, "ann");
            GoTo(school, 8);
            Settle(school);
            PopupManager.I.Push(PopupID.OtherGames);
            school.Wait(1);
            school.Tap("take");
            Wait(school, static () => Visitor.Page == PageID.LoadingRefresh);
            Wait(school, static () => Visitor.Page == PageID.NewLobby);
            Settle(school);
            Assert.Equal(12, Stored.level);
            // The other game still waits for its own player.
            SignOut(school);
            Assert.Equal(12, Record.level);
        }
        Visit(first, null, static _ => Assert.Equal((12, 7), (Record.level, Assert.Single(OtherGames.All).level)));
    }

    /// <summary>Gus has forgotten to sign out. Ben takes his own game into that account, and plays for some weeks before he signs Gus out.</summary>
    [ServerFact]
    public void What_is_played_in_the_account_of_a_guest_belongs_to_the_guest()
    {
        using (var home = Start(first))
        {
            BeginAt(home, 7);
            SignIn(home, "gus");
            Settle(home);
        }
        using var ben = Start(second);
        BeginAt(ben, 12);
        RecordKeeper.I.LayAside(Global.Notes!.ID, new() { level = 10 });
        SignIn(ben, "gus");
        // After looks into other games, and back, each one is there once.
        for (var i = 0; i < 3; i++)
        {
            Take(ben, 12);
            Assert.Equal((12, "7 12 10"), (Record.level, Games()));
            Take(ben, 7);
            Assert.Equal((7, "12 10"), (Record.level, Games()));
        }
        Take(ben, 12);
        GoTo(ben, 40);
        Settle(ben);
        SignOut(ben);
        Assert.Equal((12, "10"), (Record.level, Games()));
        SignIn(ben, "gus");
        Assert.Equal(40, Record.level);

        static string Games() => string.Join(' ', OtherGames.All.Select(static game => game.level));
    }

    /// <summary>Gus has forgotten to sign out, and Ben plays on in that account.
    /// Then Gus deletes it at home, or somebody does so here without the server.</summary>
    [ServerTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Deleting_the_account_of_a_guest_deletes_nothing_else(bool isAtHome)
    {
        var name = $"guest{isAtHome}";
        using (var home = Start(second))
        {
            BeginAt(home, 7);
            SignIn(home, name);
            Settle(home);
        }
        using (var ben = Start(first))
        {
            BeginAt(ben, 12);
            SignIn(ben, name);
            GoTo(ben, 30);
            Settle(ben);
        }
        using (var visitor = isAtHome ? Start(second) : new Visitor(first, clock: Clock))
        {
            visitor.Enter();
            if (isAtHome) Settle(visitor);
            else Assert.Equal(12, Assert.Single(OtherGames.All).level);
            Delete(visitor);
        }
        using (var ben = Start(first))
        {
            ben.Enter();
            Wait(ben, static () => CloudLink.I is { IsSignedIn: false, HasDebts: false });
            Assert.Equal((12, 0), (Record.level, OtherGames.All.Count));
        }
    }

    static void Delete(Visitor visitor)
    {
        PopupManager.I.Push(PopupID.DeleteAccountConfirm);
        visitor.Wait(1);
        visitor.Tap("number");
        visitor.World.Input.Type(string.Concat(visitor.Find("question")!.Find<Text>()!.Value.Where(char.IsDigit)));
        visitor.Wait(0.1f);
        visitor.Tap("delete");
        visitor.Wait(3);
    }

    void Take(Visitor visitor, int level)
    {
        OtherGames.Take(OtherGames.All.Find(game => game.level == level)!);
        CloudLink.ShowRefreshLoading();
        Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
        Wait(visitor, static () => Visitor.Page == PageID.NewLobby);
    }

    [ServerFact]
    public void A_new_player_is_told_nothing_of_the_games_of_a_deleted_account()
    {
        using var a = Start(first);
        BeginAt(a, 7);
        SignIn(a, "kim");
        Settle(a);
        var player = Global.Notes!.ID;
        RecordKeeper.I.ChangeNotes(player, static notes => notes.isAsideNews = true);
        CloudLink.I.HasNews = true;
        Wait(a, static () => Visitor.Popup == PopupID.MsgConfirm);
        CloudLink.I.DeleteAccount();
        Assert.Null(RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(player)));
        CloudLink.ShowRefreshLoading();
        Wait(a, static () => Visitor.Page == PageID.LoadingRefresh);
        Wait(a, static () => Visitor.Page is PageID.InGame or PageID.NewLobby);
        Assert.NotEqual(player, Global.Notes!.ID);
        Assert.False(RecordKeeper.I.NotesOn(Global.Notes.ID).isAsideNews);
    }

    /// <summary>The game on this computer has more progress. The player is told of the other game while the fair is open.</summary>
    [ServerFact]
    public void The_fair_says_at_once_that_another_game_is_kept()
    {
        using var network = new BadNetwork(_servers.Address);
        using var a = Start(first, network.Address);
        BeginAt(a, 7);
        SignIn(a, "joan");
        Settle(a);
        network.Answer = "";
        PlayElsewhere(a, () =>
        {
            using var b = Start(second);
            BeginAt(b, 3);
            SignIn(b, "joan");
            WinMuch(b);
            Settle(b);
        });
        a.World.Enter();
        GoTo(a, 11);
        a.LookAround();
        network.Answer = null;
        Wait(a, static () => Visitor.Popup == PopupID.MsgConfirm);
        a.Tap("yes");
        Settle(a);
        Assert.Equal((11, 11, 7), (Record.level, Stored.level, OtherGames.All[0].level));
    }

    /// <summary>A start, a look around and a new day are no progress.
    /// Otherwise two computers on which the game was only opened would keep two different games.</summary>
    [ServerTheory]
    [InlineData(7)]
    [InlineData(60)]
    public void Opening_the_game_does_not_count_as_progress(int level)
    {
        using (var visitor = Start(first, Nowhere)) BeginAt(visitor, level);
        for (var day = 0; day < 3; day++)
        {
            using var visitor = Start(first, Nowhere);
            visitor.World.Enter();
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            var deeds = Record.deeds;
            visitor.Wait(10);
            Assert.Equal(deeds, Record.deeds);
            Clock.Now = Clock.Now.AddDays(day);
        }
    }
}
