using System.Globalization;

namespace Fernwick;

/// An item of the shop. Its place in each layout of the shop, and the items that it pushes out of it, have columns of their own.
public sealed class ShopItemData : ASingleIDData_Int
{
    public int groupID;
    [StringDataID] public string titleID = "";
    public string description = "";
    public ShopItemTag tag;
    public int imageIndex;
    [StringDataID] public string lobbyDisplayTagID = "";

    /// The badge that says how much more there is in it: 1 a star, 2 a label, 0 none.
    public int lobbySaleBadgeID;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;

    /// Of its row in the shop; empty for a basket's.
    public string templatePath = "";
    public int[] sortOrderExpandNormal = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDExpandNormal = [];
    public int[] sortOrderExpandRich = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDExpandRich = [];
    public int[] sortOrderFoldingNormal = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDFoldingNormal = [];
    public int[] sortOrderFoldingRich = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDFoldingRich = [];
    public int[] sortOrderComingSoon = [];
    [Dependency(DataManager.Key.ShopItemData, NoneValue = 0)] public int[] conflictIDComingSoon = [];
    public bool isGroupItem;
    public bool hideByOneTimePurchase;
    public bool hideByRichUser;
    public bool hideToTier0User;
    public ShopItemSpecialCondition specialCondition;
    public int specialConditionParam;
}

/// A product of the store behind the game.
public sealed class InAppPurchaseData : AData
{
    [Dependency(DataManager.Key.ShopItemData, RelatedDataFieldName = "iapID")] public int ID;
    public string title = "";
    public string productID = "";
    public string priceInUSD = "";
    public bool isConsumable;

    /// 0 for one that can't be read: then it is not for sale.
    public decimal Price => decimal.TryParse(priceInUSD, CultureInfo.InvariantCulture, out var price) ? price : 0;

    public override DataID GetID() => ID;
}

/// An offer that is paid with something of the game.
public sealed class NonCashShopData : ASingleIDData_Int
{
    [StringDataID] public string titleID = "";
    [StringDataID] public string descriptionID = "";
    public CurrencyType priceCurrencyType;
    public int price;

    /// Its card: of a few, or of a heap.
    public NonCashShopValueType valueType;
    public int displayCount;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int discountBadge;
    public string picture = "";
}
