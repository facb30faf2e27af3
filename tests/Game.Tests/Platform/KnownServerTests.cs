using Fernwick;

namespace Game.Tests;

/// <summary>Servers that have moved, that were restored from a backup, and strangers who pretend to be the player's server.</summary>
public sealed class KnownServerTests(CloudServers servers) : TwoComputers(servers)
{
    readonly CloudServers _servers = servers;

    /// <summary>Waits for the question whether the server has moved. On a busy machine, the daily bonus comes first.</summary>
    void AwaitQuestion(Visitor visitor) => Wait(visitor, () =>
    {
        if (Visitor.Popup == PopupID.DailyBonus) visitor.Press(Key.Escape);
        return Visitor.Popup == PopupID.MsgConfirm;
    });

    /// <summary>Enters the fair at another address, and says whether it is the same server.</summary>
    Visitor Answer(string address, string button)
    {
        var visitor = Start(first, address);
        visitor.Enter();
        AwaitQuestion(visitor);
        Assert.True(Shows(visitor, address) && Shows(visitor, _servers.Address));
        visitor.Tap(button);
        return visitor;
    }

    /// <summary>The stranger's server has the ID of the real one, and passes all questions on.</summary>
    [ServerFact]
    public void A_stranger_between_game_and_server_gets_no_pass_of_the_player()
    {
        using var stranger = new BadNetwork(_servers.Address);
        string user;
        using (var anna = Start(first))
        {
            BeginAt(anna, 7);
            SignIn(anna, "anna");
            Settle(anna);
            user = CloudLink.I.Cloud.User;
            // Older versions of the game have noted no servers.
            PlatformData.Change(static data => data.servers = []);
        }
        using (var anna = Answer(stranger.Address, "no"))
        {
            Wait(anna, static () => CloudLink.I.IsPassRefused && CloudLink.I.Providers.Find("Beech") is not null);
            Assert.NotEqual(user, CloudLink.I.Cloud.User);
            // The game must not ask her to sign in there.
            Assert.False(CloudLink.I.Servers.IsAccountFromHere);
            // Her account has the same ID there, but is another one: its record must not take the place of hers.
            SignInResult? result = null;
            CloudLink.I.Providers.SignIn("Beech", _servers.Prove("anna", (RemoteCloud)CloudLink.I.Cloud), answer => result = answer);
            Wait(anna, () => result is not null);
            Assert.Equal((SignInResult.OtherAccount, 7), (result, Record.level));
            Assert.Empty(anna.Errors);
        }
        Assert.False(stranger.HasSeenAccounts);
        using (var anna = Start(first))
        {
            anna.Enter();
            Settle(anna);
            Assert.Equal((user, ""), (CloudLink.I.Cloud.User, CloudLink.I.Servers.FormerAddress));
        }
    }

    [ServerFact]
    public void A_player_confirms_the_new_address_of_a_server_only_once()
    {
        string user;
        using (var ben = Start(first))
        {
            BeginAt(ben, 7);
            SignIn(ben, "ben");
            Settle(ben);
            user = CloudLink.I.Cloud.User;
        }
        var moved = _servers.Start();
        Answer(moved, "no").Dispose();
        using (var ben = Answer(moved, "yes"))
        {
            Settle(ben);
            GoTo(ben, 9);
            Settle(ben);
            Assert.Equal((9, user), (Stored.level, CloudLink.I.Cloud.User));
            Assert.Empty(ben.Errors);
        }
        using (var ben = Start(first, moved))
        {
            ben.Enter();
            Settle(ben);
            Assert.Equal((PopupID.None, user), (Visitor.Popup, CloudLink.I.Cloud.User));
        }
    }

    /// <summary>The ID that rivals see belongs to this computer, which is a newcomer at the new address until the player has answered.</summary>
    [ServerFact]
    public void A_player_without_an_account_keeps_the_ID_when_the_server_moves()
    {
        string id;
        using (var eli = Start(first))
        {
            BeginAt(eli, 50);
            Ask(eli, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Eli" });
            Global.ContestManager.UploadMultiPlayDoc();
            id = Record.userUID!;
            Wait(eli, () => LevelOf(id) == 50);
        }
        using (var eli = Start(first, _servers.Start()))
        {
            eli.Enter();
            AwaitQuestion(eli);
            Global.ContestManager.UploadMultiPlayDoc();
            var later = eli.World.Clock.RealNow + 5;
            Wait(eli, () => eli.World.Clock.RealNow > later);
            Assert.Equal(id, Record.userUID);
            eli.Tap("yes");
            GoTo(eli, 51);
            Global.ContestManager.UploadMultiPlayDoc();
            Wait(eli, () => LevelOf(id) == 51);
            Assert.Equal(id, Record.userUID);
        }
    }

    /// <summary>Ida has signed in once at the server of a friend.</summary>
    [ServerFact]
    public void A_player_can_leave_an_account_of_another_server_and_keeps_the_game()
    {
        using var other = new CloudServers();
        using (var ida = Start(first, other.Address))
        {
            BeginAt(ida, 7);
            SignIn(ida, "ida");
            Settle(ida);
        }
        using (var ida = Start(first))
        {
            ida.Enter();
            LeaveOtherAccount(ida, "ida");
            SignIn(ida, "ida");
            Settle(ida);
            Assert.Equal(7, Stored.level);
        }
    }

    /// <summary>Ida's brother has a game on the same computer. Her account's server never learns of the levels that she wins elsewhere.</summary>
    [ServerFact]
    public void Levels_won_away_from_the_account_are_kept_after_a_sign_out()
    {
        using var other = new CloudServers();
        using (var ida = Start(second, other.Address))
        {
            BeginAt(ida, 7);
            SignIn(ida, "ida");
            Settle(ida);
        }
        using (var ida = Start(first, other.Address))
        {
            BeginAt(ida, 3);
            SignIn(ida, "ida");
            Settle(ida);
        }
        using (var ida = Start(first))
        {
            ida.Enter();
            Wait(ida, static () => CloudLink.I.IsPassRefused);
            GoTo(ida, 9);
            bool? isOut = null;
            CloudLink.I.SignOut(success => isOut = success);
            Wait(ida, () => isOut is not null);
            Assert.Equal(3, Record.level);
        }
        using (var ida = Start(first, other.Address))
        {
            BeginAt(ida, 3);
            SignIn(ida, "ida");
            Assert.Equal(9, Record.level);
        }
    }

    /// <summary>The sign-out must not leave the game in the account, since Flo can't open that any more.</summary>
    [ServerFact]
    public void A_player_keeps_the_game_if_the_server_has_another_provider()
    {
        using var alone = new CloudServers();
        var address = alone.Start();
        using (var flo = Start(second, address))
        {
            BeginAt(flo, 9);
            SignIn(flo, "flo");
            Settle(flo);
        }
        using (var flo = Start(first, address))
        {
            BeginAt(flo, 3);
            RecordKeeper.I.LayAside(Global.Notes!.ID, new() { level = 2 });
            SignIn(flo, "flo");
            Settle(flo);
        }
        alone.Kill(address);
        alone.HasAcorn = false;
        alone.Start(address);
        using (var flo = Start(first, address))
        {
            flo.Enter();
            Settle(flo);
            Wait(flo, static () => CloudLink.I.Providers.Find("Beech") is not null);
            bool? isOut = null;
            CloudLink.I.SignOut(success => isOut = success);
            Wait(flo, () => isOut is not null);
            Assert.Equal(9, Record.level);
            Assert.Equal([3, 2], OtherGames.All.Select(static game => game.level));
        }
    }

    /// <summary>The server's folder is gone, and a new one gives the server another ID.</summary>
    [ServerFact]
    public void Players_can_sign_in_again_after_their_server_has_lost_everything()
    {
        using var alone = new CloudServers();
        var address = alone.Start($"http://127.0.0.1:{FreePort.Find()}");
        using (var dora = Start(first, address))
        {
            BeginAt(dora, 7);
            SignIn(dora, "dora");
            Settle(dora);
        }
        alone.Kill(address);
        using (var database = Npgsql.NpgsqlDataSource.Create(alone.Database))
        {
            using var loss = database.CreateCommand("drop schema public cascade; create schema public");
            loss.ExecuteNonQuery();
        }
        alone.Start(address);
        using (var dora = Start(first, address))
        {
            dora.Enter();
            Wait(dora, static () => CloudLink.I.IsPassRefused);
            SignIn(dora, "dora");
            Settle(dora);
            // A stranger's server at this address could empty her game.
            Assert.Equal((7, 7), (Record.level, Assert.Single(OtherGames.All).level));
        }
    }

    /// <summary>The account is newer than the backup.</summary>
    [ServerFact]
    public void A_player_whose_account_is_gone_is_told_once_and_can_sign_in_again()
    {
        using (var cem = Start(first))
        {
            BeginAt(cem, 7);
            using (BackUp())
            {
                SignIn(cem, "cem");
                Settle(cem);
                cem.LookAround();
            }
            Wait(cem, static () => Visitor.Popup == PopupID.General);
            Assert.True(Shows(cem, "no longer knows your sign-in"));
            cem.Tap("ok");
            OpenSettings(cem);
            Assert.False(cem.World.Root.Find<UIAccountButton>()!.Node.Child("check")!.Active);
        }
        using (var cem = Start(first))
        {
            cem.Enter();
            Wait(cem, static () => CloudLink.I.IsPassRefused && CloudLink.I.Providers.Find("Beech") is not null);
            cem.Wait(5);
            Assert.Equal(PopupID.None, Visitor.Popup);
            SignIn(cem, "cem");
            Settle(cem);
            Assert.Equal(7, Stored.level);
        }
    }

    /// <summary>The backup has the game that the player has deleted since.</summary>
    [ServerFact]
    public void An_account_keeps_its_new_game_when_a_backup_with_the_deleted_one_is_restored()
    {
        using (var own = Start(first))
        {
            BeginAt(own, 20);
            SignIn(own, "dina");
            Settle(own);
        }
        using (var own = Start(second))
        {
            BeginAt(own, 7);
            SignIn(own, "dina");
            Settle(own);
            using (BackUp())
            {
                CloudLink.I.DeleteAccount();
                CloudLink.ShowRefreshLoading();
                Wait(own, static () => Visitor.Page == PageID.NewLobby && !CloudLink.I.HasDebts);
                SignIn(own, "dina");
                Settle(own);
            }
            GoTo(own, 8);
            Settle(own);
            Assert.Equal((8, 8), (Record.level, Stored.level));
        }
        using (var own = Start(first))
        {
            own.Enter();
            Wait(own, static () => !CloudLink.I.IsSignedIn);
        }
    }
}
