using Fernwick;

namespace Game.Tests;

public sealed class TwoComputersTests(CloudServers servers) : TwoComputers(servers)
{
    readonly CloudServers _servers = servers;

    [ServerFact]
    public void Progress_on_one_computer_goes_on_on_the_other()
    {
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 7);
            SignIn(visitor, "ann");
            Assert.Equal(7, Visitor.Player.Level);
            GoTo(visitor, 9);
            Settle(visitor);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 3);
            SignIn(visitor, "ann");
            Assert.Equal(9, Visitor.Player.Level);
            GoTo(visitor, 12);
            Settle(visitor);
            Assert.Empty(visitor.Errors);
        }
        // This computer is offline, and behind the other one. Once it reaches the cloud, the record of the cloud replaces its own.
        using (var visitor = Start(first, Nowhere))
        {
            visitor.Enter();
            Assert.Equal(9, Visitor.Player.Level);
            GoTo(visitor, 10);
        }
        using (var visitor = Start(first))
        {
            visitor.Enter();
            Assert.Equal(12, Visitor.Player.Level);
            GoTo(visitor, 14);
        }
        // The last game has ended before sending its progress, so the next start sends it.
        using (var visitor = Start(first))
        {
            visitor.Enter();
            Settle(visitor);
        }
        using (var visitor = Start(second))
        {
            visitor.Enter();
            Assert.Equal(14, Visitor.Player.Level);
            Assert.Empty(visitor.Errors);
        }
    }

    [ServerFact]
    public void Developers_can_see_that_records_were_compared()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 7);
        SignIn(visitor, "cleo");
        Settle(visitor);
        DevSettings.I!.ShowSyncToast = true;
        Wait(visitor, () => visitor.World.Root.FindAll<Text>(false).Exists(static text => text.Value == "Records compared: both are the same."));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Each computer notices the new day by itself. The server's clock stands,
    /// so the next day is that of a time zone on the other side of the earth.</summary>
    [ServerFact]
    public void The_gift_of_a_new_day_comes_to_the_island_once_for_both_computers()
    {
        Clock.Zone = TimeZoneInfo.FindSystemTimeZoneById("Pacific/Honolulu");
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 8);
            SignIn(visitor, "dora");
            Settle(visitor);
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 6);
            SignIn(visitor, "dora");
            Settle(visitor);
        }
        Clock.Zone = TimeZoneInfo.FindSystemTimeZoneById("Pacific/Kiritimati");
        foreach (var (folder, isWaiting) in ((string, bool)[])[(first, true), (second, true), (first, false)])
        {
            using var visitor = Start(folder);
            visitor.Enter();
            Settle(visitor);
            Assert.Equal(isWaiting, Visitor.Player.GetWaitingIslandGift() != 0);
            if (folder == first) continue;
            while (Visitor.Player.GetWaitingIslandGift() != 0)
            {
                Ask(visitor, ProtocolID.MergeSystem_OutFromRewardElementInventory,
                    new Protocol_MergeSystem_OutFromRewardElementInventory.RequestParam());
                Settle(visitor);
            }
        }
    }

    [ServerFact]
    public void A_gift_of_the_support_is_unpacked_in_the_fair()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 7);
        SignIn(visitor, "cleo");
        GoTo(visitor, 8);
        Settle(visitor);
        var coins = Visitor.Player.GetCoin();
        Give(1234);
        // The fair may unpack the gift in the frame in which it comes.
        Wait(visitor, () => Record.csRewardData.HasReward() || Record.GetCoin() > coins);
        visitor.GoTo(8);
        visitor.Until(() => Visitor.Player.GetCoin() >= coins + 1234);
        Assert.False(Visitor.Player.CsRewardData.HasReward());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A stranger's server can send any number of gifts. With a game that is too large,
    /// the player could use no other server any more.</summary>
    [ServerFact]
    public void Gifts_never_fill_the_game()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 7);
        SignIn(visitor, "gus");
        Settle(visitor);
        Execute($"""
            update records set gifts = (select jsonb_agg(jsonb_build_object('99', i)) from generate_series(1, 50000) i), stamp = gen_random_uuid()
                where account = (select owner from player_ids where id = '{Record.userUID}')
            """);
        Visitor.ChangeRecord(static record => record.forestLeagueScore = 3);
        RecordKeeper.I.ChangeNotes(Global.Notes!.ID, static notes => notes.isNew = true);
        Settle(visitor);
        Assert.Equal((0, 3), (Record.receivedGiftList.Count, Record.forestLeagueScore));
    }

    [ServerFact]
    public void A_player_who_signs_out_has_another_ID_for_rivals()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 50);
        // An ID that another player has stays with that player.
        var taken = Record.userUID!;
        Support.Write("league", taken, new() { ["999"] = taken, ["3"] = 9, ["7"] = "Bramble", ["12"] = 0, ["17"] = 1 }).GetAwaiter().GetResult();
        Ask(visitor, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Eva" });
        Global.ContestManager.UploadMultiPlayDoc();
        Wait(visitor, () => Record.userUID != taken);
        var began = taken.Split('_')[1];
        var eva = Record.userUID!;
        Assert.EndsWith($"_{began}", eva);
        Wait(visitor, () => LevelOf(eva) == 50);

        SignIn(visitor, "eva");
        GoTo(visitor, 51);
        Settle(visitor);
        Global.ContestManager.UploadMultiPlayDoc();
        Wait(visitor, () => LevelOf(eva) == 51);
        SignOut(visitor);
        var brother = Record.userUID!;
        Assert.NotEqual(eva, brother);
        Global.ContestManager.UploadMultiPlayDoc();
        Wait(visitor, () => LevelOf(brother) == 51);
        var isDone = false;
        CloudLink.I.RequestDeleteUser(success => isDone = success);
        Wait(visitor, () => isDone);
        Assert.Equal((51, null), (LevelOf(eva), LevelOf(brother)));

        SignIn(visitor, "eva");
        Assert.Equal(eva, Record.userUID);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The product is one of a newer version, which the account can get at another computer.</summary>
    [ServerFact]
    public void Nobody_can_sign_out_before_all_purchases_are_handed_over()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 7);
        SignIn(visitor, "paul");
        Settle(visitor);
        RecordKeeper.I.ChangeNotes(Global.Notes!.ID, static notes => notes.receipts.Add(new() { productID = "new", transactionID = "1" }));
        bool? isDone = null;
        CloudLink.I.SignOut(success => isDone = success);
        Wait(visitor, () => isDone is not null);
        Assert.Equal((false, true), (isDone, CloudLink.I.IsSignedIn));
    }

    /// <summary>Somebody with a copied pass can fill the account's record. Only a sign-out ends that pass.</summary>
    [ServerFact]
    public void A_player_can_sign_out_although_the_server_refuses_the_record()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 7);
        SignIn(visitor, "flora");
        Settle(visitor);
        Visitor.ChangeRecord(static record => record.receivedGiftList = [.. Enumerable.Repeat(new PlayerRecord.CSRewardData(), 70_000)]);
        RecordKeeper.I.ChangeNotes(Global.Notes!.ID, static notes => notes.isNew = true);
        bool? isDone = null;
        CloudLink.I.SignOut(success => isDone = success);
        Wait(visitor, () => isDone is not null);
        Assert.Equal((true, false, 7), (isDone, CloudLink.I.IsSignedIn, Record.level));
    }

    /// <summary>Anna's brother plays on at the computer on which she has signed out.</summary>
    [ServerFact]
    public void The_game_that_stays_after_a_sign_out_never_takes_the_place_of_the_accounts_game()
    {
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 20);
            SignIn(visitor, "anna");
            Settle(visitor);
            SignOut(visitor);
            GoTo(visitor, 30);
            Ask(visitor, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Brother" });
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 6);
            SignIn(visitor, "anna");
            GoTo(visitor, 24);
            Settle(visitor);
        }
        using (var visitor = Start(first))
        {
            visitor.Enter();
            SignIn(visitor, "anna");
            Settle(visitor);
            Assert.Equal((24, 24), (Record.level, Stored.level));
            Assert.NotEqual("Brother", Record.contests.nickName);
            // After the sign-out, the brother's game is there again.
            SignOut(visitor);
            Assert.Equal((30, "Brother"), (Record.level, Record.contests.nickName));
        }
    }

    /// <summary>A guest has signed in here with a new account, which took over the host's game, and deletes the account at home.</summary>
    [ServerFact]
    public void A_deleted_account_leaves_the_game_that_was_here_before_it_and_the_player_is_told()
    {
        using (var host = Start(first))
        {
            BeginAt(host, 8);
            SignIn(host, "guest");
            Settle(host);
        }
        using (var guest = Start(second))
        {
            BeginAt(guest, 9);
            SignIn(guest, "guest");
            Assert.Equal(8, Record.level);
            CloudLink.I.DeleteAccount();
            Wait(guest, static () => !CloudLink.I.HasDebts);
            Assert.Equal(9, Record.level);
            CloudLink.ShowRefreshLoading();
            IsTold(guest);
        }
        using (var host = Start(first))
        {
            host.Enter();
            Wait(host, static () => !CloudLink.I.IsSignedIn);
            Assert.Equal(8, Record.level);
            IsTold(host);
        }

        void IsTold(Visitor visitor)
        {
            Wait(visitor, static () => Visitor.Popup == PopupID.General);
            Assert.Contains(visitor.World.Root.FindAll<Text>(), static text => text.Value.Contains("account was deleted"));
        }
    }

    /// <summary>Before another provider is added, the known one asks once more who sits here.</summary>
    [ServerFact]
    public void A_second_provider_leads_to_the_same_game()
    {
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 8);
            SignIn(visitor, "ora");
            SignIn(visitor, "ora.b", "second", known: "ora");
            Assert.Equal(["Acorn", "Beech"], CloudLink.I.Providers.SignedInWith);
            Settle(visitor);
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 3);
            SignIn(visitor, "ora.b", "second");
            Assert.Equal(8, Record.level);
        }
    }

    /// <summary>Pia has added the account of her sister, who finds a strange game with it. Pia notices it there, or on another computer.</summary>
    [ServerTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_provider_that_was_added_by_mistake_can_be_removed(bool isElsewhere)
    {
        var (name, sisters) = ($"pia{isElsewhere}", $"sister{isElsewhere}");
        using (var pia = Start(first))
        {
            BeginAt(pia, 8);
            SignIn(pia, name);
            SignIn(pia, sisters, "second", known: name);
            Settle(pia);
        }
        using (var sister = Start(second))
        {
            BeginAt(sister, 6);
            SignIn(sister, sisters, "second");
            Assert.Equal(8, Record.level);
        }
        using (var pia = Start(isElsewhere ? third : first))
        {
            if (isElsewhere)
            {
                BeginAt(pia, 7);
                SignIn(pia, name);
            }
            else pia.Enter();
            Settle(pia);
            Wait(pia, static () => CloudLink.I.Providers.Find("Beech") is not null);
            OpenSettings(pia);
            var opened = pia.World.App.OpenedAddress;
            pia.Tap("second");
            Wait(pia, static () => Visitor.Popup == PopupID.MsgConfirm);
            pia.Wait(0.5f);
            Assert.True(Shows(pia, "Beech account will no longer open this game"));
            pia.Tap("yes");
            Wait(pia, () => pia.World.App.OpenedAddress != opened);
            _ = _servers.SignInAs(name, pia.World.App.OpenedAddress);
            Wait(pia, () => CloudLink.I.Providers.SignedInWith is ["Acorn"] && Shows(pia, "signed out of your Beech"));
            pia.Tap("ok");
            Wait(pia, static () => Visitor.Page == PageID.LoadingRefresh);
            GoTo(pia, 9);
            Settle(pia);
            Assert.Equal(9, Stored.level);
            Assert.Empty(pia.Errors);
        }
        using (var sister = Start(second))
        {
            sister.Enter();
            LeaveOtherAccount(sister, sisters, "second");
            SignIn(sister, sisters, "second");
            Settle(sister);
            Assert.Equal((6, 6), (Record.level, Stored.level));
            Assert.Empty(sister.Errors);
        }
    }

    /// <summary>The game from before the account is there again, and the account keeps its own.</summary>
    [ServerFact]
    public void Signing_out_brings_back_the_old_game_and_deleting_leaves_nothing()
    {
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 8);
            SignIn(visitor, "bea");
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 6);
            SignIn(visitor, "bea");
            GoTo(visitor, 9);
            var game = Global.Notes!.ID;
            SignOut(visitor);
            Assert.Equal((6, false), (Visitor.Player.Level, CloudLink.I.IsSignedIn));
            // The account's game has waited here.
            SignIn(visitor, "bea");
            Assert.Equal((9, game), (Visitor.Player.Level, Global.Notes!.ID));
            SignOut(visitor);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = Start(first))
        {
            visitor.Enter();
            Assert.Equal(9, Visitor.Player.Level);
            OpenSettings(visitor);
            visitor.Tap("about");
            visitor.Tap("delete");
            visitor.Tap("yes");
            var field = Find<InputField>(visitor);
            field.Value = new([.. field.Node.Parent!.Parent!.Child("question")!.Find<Text>()!.Value.Where(char.IsDigit)]);
            visitor.Tap("delete");
            Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = Start(first))
        {
            visitor.Enter();
            Assert.Equal(1, Visitor.Player.Level);
            GoTo(visitor, 7);
            SignIn(visitor, "bea");
            Assert.Equal(7, Visitor.Player.Level);
        }

        static T Find<T>(Visitor visitor) where T : Component
        {
            visitor.Until(() => visitor.World.Root.FindAll<T>(false).Count > 0);
            return visitor.World.Root.FindAll<T>(false)[0];
        }
    }
}
