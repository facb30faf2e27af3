namespace Fernwick;

/// Boosters for coins.
public sealed class Protocol_PurchaseNonCashShopItem : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseNonCashShopItem;

    public sealed class RequestParam : ARequestParam
    {
        public int nonCashShopDataID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public ServerUserData? serverUserData;
        public GameRewardData? rewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var item = DataManager.I.GetNonCashShopData(((RequestParam)request).nonCashShopDataID);
        if (item is null || DataManager.I.GetRewardData(item.rewardID) is not { } reward) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        if (item.priceCurrencyType != CurrencyType.Coin) return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        if (record!.GetCoin() < item.price) return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughGold };
        if (item.price > 0) record.ConsumeCoin(item.price);
        record.ApplyRewardData(reward, false);
        return new ResponseParam { serverUserData = record, rewardData = reward };
    }
}
