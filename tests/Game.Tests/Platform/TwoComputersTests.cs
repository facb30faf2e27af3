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

    Visitor Start(string folder, string? address = null)
    {
        var visitor = new Visitor(folder);
        visitor.World.Set(new ServerAddress(new(address ?? servers.Address)));
        return visitor;
    }

    /// The network takes its time, however fast the game runs.
    static void Wait(Visitor visitor, Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            Assert.True(i < 10_000, $"Still on {Visitor.Page} with {Visitor.Popup}. {string.Join('\n', visitor.Errors)}");
            visitor.Wait(1 / 60f);
            Thread.Sleep(1);
        }
    }

    static void SignIn(Visitor visitor, CloudServers servers, string name)
    {
        Wait(visitor, static () => FirebaseManager.I.FindProvider(SignInMethod.Apple) is not null);
        visitor.Tap("option");
        visitor.Tap("apple");
        Wait(visitor, () => visitor.World.App.OpenedAddress != "");
        var browser = servers.SignInAs(name, visitor.World.App.OpenedAddress);
        Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
        Assert.True(browser.IsCompletedSuccessfully);
        Wait(visitor, static () => Visitor.Page == PageID.NewLobby && Visitor.Popup == PopupID.General);
        visitor.Tap("ok");
    }

    /// A second computer begins with a new player, who signs in.
    void BeginAt(Visitor visitor, int level)
    {
        visitor.EnterTheFair();
        visitor.GoTo(level);
    }

    [Fact]
    public void What_is_played_on_one_computer_goes_on_on_the_other()
    {
        using (var visitor = Start(first))
        {
            BeginAt(visitor, 7);
            SignIn(visitor, servers, "ann");
            Assert.Equal(7, Visitor.Player.Level);
            visitor.GoTo(9);
            Wait(visitor, static () => !FirebaseManager.I.IsOwing);
            Assert.Empty(visitor.Errors);
        }
        using (var visitor = Start(second))
        {
            BeginAt(visitor, 3);
            SignIn(visitor, servers, "ann");
            Assert.Equal(9, Visitor.Player.Level);
            visitor.GoTo(12);
            Wait(visitor, static () => !FirebaseManager.I.IsOwing);
            Assert.Empty(visitor.Errors);
        }
        // Offline, and less far than the other: what the cloud holds wins once it can be reached.
        using (var visitor = Start(first, "http://127.0.0.1:9"))
        {
            visitor.ComeBack();
            Assert.Equal(9, Visitor.Player.Level);
            visitor.GoTo(10);
        }
        using (var visitor = Start(first))
        {
            visitor.ComeBack();
            Assert.Equal(12, Visitor.Player.Level);
            visitor.GoTo(14);
        }
        // That game ended before it had told the cloud: it does so when it comes back.
        using (var visitor = Start(first))
        {
            visitor.ComeBack();
            Wait(visitor, static () => FirebaseManager.I is { IsFirstSyncCompleted: true, IsOwing: false });
        }
        using (var visitor = Start(second))
        {
            visitor.ComeBack();
            Assert.Equal(14, Visitor.Player.Level);
            Assert.Empty(visitor.Errors);
        }
    }
}
