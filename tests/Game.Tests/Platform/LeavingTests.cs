using Fernwick;

namespace Game.Tests;

/// <summary>Players who close the window as soon as they have won something.</summary>
public sealed class LeavingTests(CloudServers servers) : TwoComputers(servers)
{
    readonly CloudServers _servers = servers;

    /// <summary>Closes the window, and returns the seconds until the game ends.
    /// The game runs as fast as for a player, so that the server has time to answer.</summary>
    static double Close(Visitor visitor)
    {
        var began = visitor.World.Clock.RealNow;
        visitor.World.App.RequestQuit();
        visitor.Await(() =>
        {
            Thread.Sleep(16);
            return visitor.World.App.HasQuit;
        });
        return visitor.World.Clock.RealNow - began;
    }

    [ServerTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_won_or_bought_last_is_at_the_server_when_the_game_ends(bool isBought)
    {
        using var visitor = Start(first);
        BeginAt(visitor, 20);
        SignIn(visitor, $"lea{isBought}");
        Ask(visitor, ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = "Lea" });
        Settle(visitor);
        if (isBought) Ask(visitor, ProtocolID.PurchaseShopItem,
            new Protocol_PurchaseShopItem.RequestParam { productID = "fernwick.coins_1", transactionID = "last" });
        else
        {
            visitor.StartLevel();
            visitor.Level.Result(ResultID.Clear, InGameFailType.None);
            // Rivals read it, too: their contests may end before the player comes back.
            Wait(visitor, () => LevelOf(Record.userUID!) == 21);
        }
        var (level, coins) = (Record.level, Record.GetCoin());
        Close(visitor);
        Assert.Equal((level, coins), (Stored.level, Stored.GetCoin()));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Like the window, runs frames of the paused game only while `GoesOnPaused` is true.</summary>
    [ServerFact]
    public void A_minimised_game_sends_what_was_won_last()
    {
        using var visitor = Start(first);
        BeginAt(visitor, 20);
        SignIn(visitor, "lou");
        Settle(visitor);
        WinMuch(visitor);
        var coins = Record.GetCoin();
        visitor.World.App.Pause(true);
        visitor.Await(() =>
        {
            Thread.Sleep(16);
            return !visitor.World.App.GoesOnPaused;
        });
        Assert.Equal(coins, Stored.GetCoin());
        visitor.World.App.Pause(false);
        Settle(visitor);
    }

    [ServerFact]
    public void A_silent_server_delays_the_end_of_the_game_by_a_second()
    {
        using var network = new BadNetwork(_servers.Address);
        using var isOver = new ManualResetEventSlim();
        using var visitor = Start(first, network.Address);
        BeginAt(visitor, 20);
        SignIn(visitor, "max");
        Settle(visitor);
        network.Drops = _ =>
        {
            isOver.Wait();
            return true;
        };
        visitor.SkipLevel();
        Assert.InRange(Close(visitor), 0.9, 1.1);
        isOver.Set();
    }
}
