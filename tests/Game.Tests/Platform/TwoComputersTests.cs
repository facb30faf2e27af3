using Fernwick;

namespace Game.Tests;

/// One player with two computers, each with a folder of its own, and a server with a real database between them.
public sealed class TwoComputersTests(CloudServers servers) : IClassFixture<CloudServers>, IDisposable
{
    readonly string first = Directory.CreateTempSubdirectory("first").FullName, second = Directory.CreateTempSubdirectory("second").FullName;

    public void Dispose()
    {
        Directory.Delete(first, true);
        Directory.Delete(second, true);
    }

    readonly MovedClock clock = new(new(2027, 2, 3, 12, 0, 0));

    Visitor Start(string folder, string? address = null)
    {
        var visitor = new Visitor(folder, clock: clock);
        visitor.World.Set(new ServerAddress(new(address ?? servers.Address)));
        return visitor;
    }

    /// The day goes on, too.
    void Wait(Visitor visitor, Func<bool> condition) => visitor.Await(() =>
    {
        clock.Now = clock.Now.AddSeconds(1 / 60f);
        return condition();
    });

    void SignIn(Visitor visitor, CloudServers servers, string name)
    {
        Wait(visitor, static () => CloudLink.I.FindProvider("Acorn") is not null);
        OpenSettings(visitor);
        visitor.Tap("first");
        Wait(visitor, () => visitor.World.App.OpenedAddress != "");
        var browser = servers.SignInAs(name, visitor.World.App.OpenedAddress);
        Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
        Wait(visitor, static () => Visitor.Page == PageID.NewLobby && Visitor.Popup == PopupID.General);
        // The browser may hear of it later than the game.
        Wait(visitor, () => browser.IsCompleted);
        Assert.True(browser.IsCompletedSuccessfully);
        visitor.Tap("ok");
    }

    /// Whatever the fair has to show first.
    static void OpenSettings(Visitor visitor)
    {
        while (Visitor.Popup != PopupID.OutGameOption)
        {
            if (Visitor.Popup == PopupID.Reward) visitor.Tap(new Vector2(540, 960));
            else visitor.Tap(Visitor.Popup == PopupID.None ? "option" : "ok");
            visitor.Wait(1);
        }
    }

    static void BeginAt(Visitor visitor, int level)
    {
        visitor.Enter();
        GoTo(visitor, level);
    }

    /// And back into the fair.
    static void GoTo(Visitor visitor, int level)
    {
        visitor.GoTo(level);
        visitor.Wait(3);
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
    }

    [ServerFact]
    public void What_is_played_on_one_computer_goes_on_on_the_other()
    {
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 7);
            SignIn(visitor, servers, "ann");
            Assert.Equal(7, Visitor.Player.Level);
            GoTo(visitor, 9);
            Wait(visitor, static () => !CloudLink.I.IsOwing);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 3);
            SignIn(visitor, servers, "ann");
            Assert.Equal(9, Visitor.Player.Level);
            GoTo(visitor, 12);
            Wait(visitor, static () => !CloudLink.I.IsOwing);
            Assert.Empty(visitor.Errors);
        }
        // Offline, and less far than the other: what the cloud holds wins once it can be reached.
        using (var visitor = Start(first, "http://127.0.0.1:9"))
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
        // That game ended before it had told the cloud: it does so when it comes back.
        using (var visitor = Start(first))
        {
            visitor.Enter();
            Wait(visitor, static () => CloudLink.I is { IsFirstSyncCompleted: true, IsOwing: false });
        }
        using (var visitor = Start(second))
        {
            visitor.Enter();
            Assert.Equal(14, Visitor.Player.Level);
            Assert.Empty(visitor.Errors);
        }
    }

    [ServerFact]
    public void A_gift_of_the_support_is_unpacked_in_the_fair()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 7);
        SignIn(visitor, servers, "cleo");
        var coins = Visitor.Player.GetCoin();
        RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!.csRewardData.coin = 1234;
        visitor.GoTo(7);
        visitor.Until(() => Visitor.Popup == PopupID.Reward && Visitor.Player.GetCoin() >= coins + 1234);
        Assert.False(Visitor.Player.CSRewardInfo.HasReward());
        Assert.Empty(visitor.Errors);
    }

    /// What was played before the account came is there again, and the account keeps its own.
    [ServerFact]
    public void Who_signs_out_goes_on_as_before_and_who_deletes_leaves_nothing()
    {
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 8);
            SignIn(visitor, servers, "bea");
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 6);
            SignIn(visitor, servers, "bea");
            GoTo(visitor, 9);
            OpenSettings(visitor);
            visitor.Tap("first");
            visitor.Tap("yes");
            Wait(visitor, static () => Visitor.Popup == PopupID.General);
            visitor.Tap("ok");
            Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
            Wait(visitor, static () => Visitor.Page == PageID.NewLobby);
            Assert.Equal((6, false), (Visitor.Player.Level, CloudLink.I.IsLoggedInByThirdParty));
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
            Wait(visitor, () => visitor.World.App.HasQuit);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = Start(first))
        {
            visitor.Enter();
            Assert.Equal(1, Visitor.Player.Level);
            GoTo(visitor, 7);
            SignIn(visitor, servers, "bea");
            Assert.Equal(7, Visitor.Player.Level);
        }

        static T Find<T>(Visitor visitor) where T : Component
        {
            visitor.Until(() => visitor.World.Root.FindAll<T>(false).Count > 0);
            return visitor.World.Root.FindAll<T>(false)[0];
        }
    }
}
