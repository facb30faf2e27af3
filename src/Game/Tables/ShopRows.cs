using System.Globalization;

namespace Fernwick;

/// <summary>An item of the shop. It has columns for its place in each layout of the shop, and for the items that it hides there.</summary>
public sealed class ShopItemData : ASingleIDData_Int
{
    public int groupID;
    [StringDataID] public string titleID = "";
    public string description = "";
    public ShopItemTag tag;
    public int imageIndex;
    [StringDataID] public string lobbyDisplayTagID = "";

    /// <summary>Badge that says how much more the item is worth than the coins for the same money: 1 is a star, 2 a label, 0 none.</summary>
    public int lobbySaleBadgeID;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;

    /// <summary>Template of the item's row in the shop; empty for the usual one.</summary>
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

/// <summary>A product that the store sells for money.</summary>
public sealed class InAppPurchaseData : AData
{
    [Dependency(DataManager.Key.ShopItemData, RelatedDataFieldName = "iapID")] public int ID;
    public string title = "";
    public string productID = "";
    public string priceInUSD = "";
    public bool isConsumable;

    /// <summary>Returns 0 if the price can't be read.</summary>
    public decimal Price => decimal.TryParse(priceInUSD, CultureInfo.InvariantCulture, out var price) ? price : 0;

    public override DataID GetID() => ID;
}

/// <summary>An offer that costs coins or another currency of the game.</summary>
public sealed class NonCashShopData : ASingleIDData_Int
{
    [StringDataID] public string titleID = "";
    [StringDataID] public string descriptionID = "";
    public CurrencyType priceCurrencyType;
    public int price;

    /// <summary>Template of the offer's card: `Value1` shows a few things, `Value2` many.</summary>
    public NonCashShopValueType valueType;
    public int displayCount;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int discountBadge;
    public string picture = "";
}
