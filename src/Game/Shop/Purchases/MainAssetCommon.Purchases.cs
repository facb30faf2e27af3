namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Boosters for coins. Those that the level has used are settled on the way.
    public static void CallProtocol_PurchaseNonCashShopItem(int id, Action<GameRewardData> onSuccess, Action<ProtocolErrorCode> onError)
    {
        var request = new Protocol_PurchaseNonCashShopItem.RequestParam { nonCashShopDataID = id };
        request.SetUsedBoosters(LoadUsedBoosterInfo());
        ProtocolManager.I.Ask<Protocol_PurchaseNonCashShopItem.ResponseParam>(ProtocolID.PurchaseNonCashShopItem, request,
            response => onSuccess(response.rewardData!), onError);
    }
}
