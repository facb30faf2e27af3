using Fernwick;

namespace Game.Tests;

/// The player's two computers both went on while they could not hear of each other.
public sealed class OtherComputerTests : IDisposable
{
    const int CoinPack = 1, Coins = 75;

    readonly RuleWorld world = new();

    public void Dispose() => world.Dispose();

    static PlayerRecord Record(int level, params string[] purchases) => new()
    {
        userID = "guest2", level = level,
        purchasedShopItemDataList = [.. purchases.Select(static id => new PlayerRecord.ShopItemData { id = CoinPack, transactionID = id })],
        purchasedUserAssetData = new() { coin = Coins * purchases.Length },
    };

    [Theory]
    [InlineData(5, 9)]
    [InlineData(9, 5)]
    public void What_was_paid_for_on_either_computer_is_there_once(int level, int otherLevel)
    {
        world.WithPlayer(Record(level, "both", "here"));
        for (var i = 0; i < 2; i++)
        {
            var arrived = Record(otherLevel, "both", "there", "there, too");
            var check = world.Ask<Protocol_PreCheckArrivedData.ResponseParam>(ProtocolID.PreCheckArrivedData,
                new Protocol_PreCheckArrivedData.RequestParam { arrivedData = arrived });
            if (check.dataRefreshResult == DataRefreshResult.BeOverwrittenByServer)
                world.Ask<AResponseParam>(ProtocolID.ProcessArrivedData,
                    new Protocol_ProcessArrivedData.RequestParam { arrivedData = arrived });
        }
        var record = RuleWorld.Record;
        Assert.Equal(9, record.level);
        var purchases = record.purchasedShopItemDataList!.Select(static purchase => purchase.transactionID!).Order();
        Assert.Equal(["both", "here", "there", "there, too"], purchases);
        Assert.Equal(4 * Coins, record.GetCoin());
    }
}
