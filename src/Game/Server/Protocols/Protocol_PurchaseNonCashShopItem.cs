/*
 * Sells a shop row for currency the player holds in the game. OnRequest looks up the item and its
 * reward, lets Pay check and take the price, and then settles used boosters and applies the reward
 * to the same record. Nothing on the record changes before the payment has succeeded, so each
 * refusal leaves it as it was.
 */
namespace Fernwick;

/// Boosters for coins, or for whatever else the row asks.
public sealed class Protocol_PurchaseNonCashShopItem : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseNonCashShopItem;

    public sealed class RequestParam : ASettlingRequestParam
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
        var own = (RequestParam)request;
        var item = DataManager.I.GetNonCashShopData(own.nonCashShopDataID);
        // Looked up before paying, so a row without a reward costs the player nothing.
        if (item is null || DataManager.I.GetRewardData(item.rewardID) is not { } reward) return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        // A price of 0 or less skips Pay, and with it the check of the currency. The pattern keeps
        // the result in refusal and enters only if it isn't Success.
        if (item.price > 0 && Pay(record!, item.priceCurrencyType, item.price) is var refusal and not ProtocolErrorCode.Success) return new ResponseParam { errorCode = refusal };
        own.SettleBoosters(record!);
        record!.ApplyRewardData(reward, false);
        return new ResponseParam { serverUserData = record, rewardData = reward };
    }

    /// The record knows them now.
    protected override void KeepNotes(ARequestParam request, AResponseParam response)
    {
        // Without a list of used boosters in the request the local note is left alone.
        if (((RequestParam)request).usedBoosterIDs is not null) MainAssetCommon.DeleteUsedBoosterInfo();
    }

    /// <summary>
    /// Checks and takes in one step: either the whole price is taken and Success returned, or
    /// nothing changes.
    /// </summary>
    static ProtocolErrorCode Pay(ServerUserData record, CurrencyType currency, int price)
    {
        switch (currency)
        {
            case CurrencyType.Coin when record.GetCoin() >= price:
                record.ConsumeCoin(price);
                return ProtocolErrorCode.Success;
            // A balance equal to the price is enough: 30 stars pay a price of 30 and leave 0.
            case CurrencyType.Star when record.star >= price:
                record.star -= price;
                return ProtocolErrorCode.Success;
            case CurrencyType.Life when record.GetLife() >= price:
                record.ConsumeLife(price);
                return ProtocolErrorCode.Success;
            case CurrencyType.Ticket when record.GetTicket() >= price:
                record.ConsumeTicket(price);
                return ProtocolErrorCode.Success;
            default:
                // Reached when a guard above failed or the currency isn't one of the four. The
                // first case names what is short, the second gives Fail.
                return currency switch
                {
                    CurrencyType.Coin => ProtocolErrorCode.NotEnoughGold,
                    CurrencyType.Star => ProtocolErrorCode.NotEnoughStar,
                    CurrencyType.Life => ProtocolErrorCode.NotEnoughHeart,
                    CurrencyType.Ticket => ProtocolErrorCode.NotEnoughTicket,
                    _ => ProtocolErrorCode.Fail,
                };
        }
    }
}
