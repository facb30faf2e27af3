/*
 * Hands out what a store purchase contains and notes it on the record. OnRequest refuses cancelled
 * or unknown products before touching anything, and answers without a reward if a lasting item is
 * owned already. Otherwise it notes the item, adds its price to the revenue and applies the
 * reward. The later steps serve special offers: easier main levels, lobby deals, season frame
 * deals, step-up packages and the parade, each doing nothing where the item doesn't belong to it.
 */
using System.Globalization;

namespace Fernwick;

/// What the store behind the game has sold goes to the player.
public sealed class Protocol_PurchaseShopItem : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseShopItem;

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>
        /// Such a purchase is answered with Fail, and the record stays as it is.
        /// </summary>
        public bool isCancelOrRefund;

        /// The store's name for it.
        public string productID = "";
        public long lastPurchasedTimeTicks;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// None for an item that was the player's already.
        public GameRewardData? rewardData;
        public ServerUserData? serverUserData;
        public string productID = "";
    }

    /// An answer with an error leaves the purchase open at the store: nothing is paid for in vain.
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var own = (RequestParam)request;
        var response = new ResponseParam { productID = own.productID, serverUserData = record };
        // The product comes from the store's list and the item from the game's shop; both rows
        // must exist under the same product ID.
        var (product, item) = (DataManager.I.FindIAPData(own.productID), DataManager.I.GetShopItemDataByProductID(own.productID));
        if (own.isCancelOrRefund || product is null || item is null || DataManager.I.GetRewardData(item.rewardID) is not { } reward)
            return new ResponseParam { productID = own.productID, errorCode = ProtocolErrorCode.Fail };
        // Answered as a success without reward, so a lasting item isn't applied twice. The
        // purchase time further down isn't updated either.
        if (!product.isConsumable && record!.IsPurchasedShopItem(item.ID, item.groupID))
        {
            Log.Info("Protocol", $"[IAP]Already purchased NonConsumableItem. ID:{item.ID}, groupID:{item.groupID}");
            return response;
        }
        (record!.purchasedShopItemDataList ??= []).Add(new() { id = item.ID });
        // Parsed with the invariant culture, so "4.99" reads the same on any device. A price that
        // can't be read adds nothing, and the reward is still given.
        if (float.TryParse(product.priceInUSD, CultureInfo.InvariantCulture, out var price)) record.ltvRevenueValue += price;
        record.ApplyRewardData(reward, true);
        response.rewardData = reward;

        EaseMainLevels(record);
        NoteLobbyDeal(item);
        AddFrameDeal(record, item);
        if (ConstDataManager.I.Data.stepUpPackageShopItemDataIDs.Contains(item.ID)) NetworkLogic.StepUp(record, ContentsOpenType.StepUpPackage, now);
        // Only the first parade row that sells this item is used. Matching goodsIDType as well
        // keeps out rows whose goodsID merely has the same number.
        var step = Array.Find(DataManager.I.GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData), row => row.goodsIDType == GoodsIDType.Shop && row.goodsID == item.ID);
        if (step is not null) NetworkLogic.ObtainNeverEndingParade(record, step.ID, out _, out _);
        // The store's time from the request, not the time of this call.
        record.lastPurchasedIAPTimeTicks = own.lastPurchasedTimeTicks;
        return response;
    }

    /// Once until the next level ends, for who was losing.
    static void EaseMainLevels(ServerUserData record)
    {
        const int main = Common.LEVELCATEGORYID_MAIN;
        // The mark is set below and goes back to 0 in ClearFiredRules, so a second purchase before
        // then changes nothing.
        if (record.GetAbsolutLogicPurchaseID(main) != 0 || record.GetLoseStreakCount(main) <= 0) return;
        var template = NetworkLogic.GetTemplate(DataManager.I.GetTryDifficultySequenceData(record.GetFileLevelGroupID(), record.GetFileLevel()));
        // The new index is found from the current one and the template of the level the player
        // stands at.
        record.SetTryDifficultySignedIndex(main, NetworkLogic.FindDownTryDifficultyIndex(template, ConstDataManager.I.Data.decreaseDifficulty_InAppPurchase, record.GetTryDifficultySignedIndex(main)));
        record.SetAbsolutLogicPurchaseID(main, 1);
    }

    /// <summary>
    /// Written to the local user info and saved there, apart from the record. The field called an
    /// index takes the shop item's ID.
    /// </summary>
    static void NoteLobbyDeal(ShopItemData item)
    {
        if (!ConstDataManager.I.Data.lobbyDealPackageList.Contains(item.ID) || Global.UserInfo is not { } user) return;
        (user.lastPurchasedLobbyDealPackageIndex, user.lastPurchasedDealPackageTimeTicks) = (item.ID, GameTimeManager.Now.Ticks);
        UserLocalInfoManager.I.SaveUserInfo();
    }

    static void AddFrameDeal(ServerUserData record, ShopItemData item)
    {
        // Deals are matched by iapID, not by the shop item's own ID.
        var deal = Array.Find(DataManager.I.GetDatas<ContentsEventFrameDealData>(DataManager.Key.ContentsEventFrameDealData), row => row.iapID == item.iapID);
        if (deal is null || DataManager.I.FindContentsEventDataByFrameDealID(deal.ID) is not { } season) return;
        // A new event begins at the start of the season and not at the purchase.
        // CheckContentsEvent in Protocol_GetServerUserData measures its age from that tick when it
        // removes old events.
        var contentEvent = record.GetContentEventData(season.ID) ?? record.CreateContentEventData(season.ID, ContentsOpenType.SeasonPackage, season.GetStartTime().Ticks);
        contentEvent.frameDealOrderList.Add(deal.order);
    }
}
