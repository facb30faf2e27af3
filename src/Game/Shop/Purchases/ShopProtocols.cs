namespace Fernwick;

/// <summary>Hands over a purchase from the store. After an error the purchase stays open there.</summary>
public sealed class Protocol_PurchaseShopItem : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseShopItem;

    public sealed class RequestParam : ARequestParam
    {
        public string productID = "";

        /// <summary>The store's ID of a paid purchase, which the player keeps even if a record from another computer replaces this one. Empty for
        /// pocket money: such a purchase belongs to this record only.</summary>
        public string transactionID = "";
        public long lastPurchasedTicks;
    }

    public sealed class ResponseParam(FairMoment moment) : AResponseParam
    {
        internal FairMoment Moment => moment;
        public GameRewardData? rewardData;
        public string productID = "";
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? stored)
    {
        var (own, record) = ((RequestParam)request, stored!);
        var response = new ResponseParam(new(now, record.level)) { productID = own.productID, record = record };
        if (DataManager.I.GetShopItemDataByProductID(own.productID) is not { } item || DataManager.I.GetIAPData(item.iapID) is not { } product
            || DataManager.I.GetRewardData(item.rewardID) is not { } reward)
        {
            Log.Error("Protocol", $"No shop item for the product {own.productID}");
            response.errorCode = ProtocolErrorCode.Fail;
            return response;
        }
        if (own.transactionID != "" && record.purchasedShopItemDataList?.Exists(purchase => purchase.transactionID == own.transactionID) is true)
        {
            Log.Info("Protocol", $"[IAP]This purchase of {own.productID} was granted before.");
            return response;
        }
        if (!product.isConsumable && record.IsPurchasedShopItem(item.ID, item.groupID))
        {
            Log.Info("Protocol", $"[IAP]Already purchased NonConsumableItem. ID:{item.ID}, groupID:{item.groupID}");
            return response;
        }
        // A purchase with a transaction ID is already paid at the store. All others cost pocket money.
        if (own.transactionID != "") record.ltvRevenueValue += (float)product.Price;
        else if (!PocketMoney.Pay(record, product))
        {
            response.errorCode = ProtocolErrorCode.Fail;
            return response;
        }
        (record.purchasedShopItemDataList ??= []).Add(new() { id = item.ID, transactionID = own.transactionID });
        record.ApplyRewardData(reward, own.transactionID != "");
        response.rewardData = reward;
        MoveOffers(record, item, response.Moment);
        FairEvents.Purchase(record, item, response.Moment);
        record.lastPurchasedIAPTicks = own.lastPurchasedTicks;
        return response;
    }

    protected override bool IsDeed(ARequestParam request, AResponseParam response) => ((RequestParam)request).transactionID == "";

    /// <summary>Deletes the receipt in the same step in which the reward is saved.</summary>
    protected override void KeepNotes(ARequestParam request, AResponseParam response)
    {
        ((ResponseParam)response).Moment.Keep();
        if (((RequestParam)request).transactionID is not "" and var id)
            RecordKeeper.I.ChangeNotes(request.userID, notes => notes.receipts.RemoveAll(purchase => purchase.transactionID == id));
    }

    /// <summary>Notes a basket that was bought in the lobby, so that the next one follows.
    /// After a purchase of the ladder, moves the ladder one step up.</summary>
    static void MoveOffers(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        var constants = ConstDataManager.I.Data;
        if (constants.lobbyDealPackageList.Contains(item.ID))
            moment.Note(notes =>
                (notes.lastPurchasedLobbyDealPackageIndex, notes.lastPurchasedDealPackageTicks) = (item.ID, GameTimeManager.Now.Ticks));
        if (constants.stepUpPackageShopItemDataIDs.Contains(item.ID)) StepUpRules.StepUp(record, ContentsOpenType.StepUpPackage, moment.Now);
    }
}

/// <summary>Sells boosters for coins and other currencies of the game. If this happens during a level, the boosters used there so far are removed
/// from the record in the same step.</summary>
public sealed class Protocol_PurchaseNonCashShopItem : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.PurchaseNonCashShopItem;

    protected override string ItemName(ARequestParam request) =>
        $"{VirtualItemName.NonCashShopItem}_{((RequestParam)request).nonCashShopDataID}";

    public sealed class RequestParam : ASettlingRequestParam
    {
        public int nonCashShopDataID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public GameRewardData? rewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? stored)
    {
        var (own, record) = ((RequestParam)request, stored!);
        Log.Info("Protocol", $"NonCashShopItem ID : {own.nonCashShopDataID}");
        if (DataManager.I.GetNonCashShopData(own.nonCashShopDataID) is not { } item || DataManager.I.GetRewardData(item.rewardID) is not { } reward)
            return new ResponseParam { errorCode = ProtocolErrorCode.NotFoundRewardData };
        if (Pay(record, item.priceCurrencyType, item.price, now) is var refusal and not ProtocolErrorCode.Success)
            return new ResponseParam { errorCode = refusal };
        own.SettleBoosters(record);
        record.ApplyRewardData(reward, false);
        return new ResponseParam { record = record, rewardData = reward };
    }

    /// <summary>The level goes on, and counts its used boosters from zero.</summary>
    protected override void KeepNotes(ARequestParam request, AResponseParam response) => ((RequestParam)request).ForgetUsedBoosters();

    static ProtocolErrorCode Pay(PlayerRecord record, CurrencyType currency, int price, DateTime now)
    {
        var fare = LevelFare.Of(currency);
        var (isTooDear, refusal) = currency switch
        {
            CurrencyType.Coin => (record.NotEnoughCoin(price), ProtocolErrorCode.NotEnoughGold),
            CurrencyType.Star => (record.star < price, ProtocolErrorCode.NotEnoughStar),
            _ => fare is null ? (true, ProtocolErrorCode.Fail) : (fare.Count(record) < price, fare.NotEnoughCode),
        };
        if (isTooDear) return refusal;
        if (price <= 0) return ProtocolErrorCode.Success;
        if (currency == CurrencyType.Coin) record.ConsumeCoin(price);
        else if (currency == CurrencyType.Star) record.star -= price;
        else
        {
            fare!.BeginToWait(record, now);
            fare.Consume(record, price);
        }
        return ProtocolErrorCode.Success;
    }
}

public sealed class Protocol_GetPocketMoney : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetPocketMoney;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public int given;
    }

    /// <summary>Pocket money comes with the week, not by anything that the player does.</summary>
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record) =>
        new ResponseParam { given = PocketMoney.Give(record!, now), record = record };
}
