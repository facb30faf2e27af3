using System.Globalization;

namespace Fernwick;

/// <summary>Writes prices. Those that the player can't pay yet are paler.</summary>
public static class Prices
{
    /// <summary>Alpha of a price that the player can't pay yet.</summary>
    const float Pale = 0.7f;

    /// <summary>Returns the price as the language writes it, such as "ƒ4.99".
    /// If the store doesn't know the product, it is the price from the table.</summary>
    public static string GetPriceString(InAppPurchaseData product) =>
        IAPManager.I?.Store?.Find(product.productID) is { } sold ? GetPriceString(sold)
        : product.Price > 0 ? GetPriceString(StoreProduct.Of(product)) : "";

    public static string GetPriceString(StoreProduct product) =>
        product.Currency == "USD" ? StringDataManager.I.GetString("shop.price", product.Price)
        : $"{product.Currency} {product.Price.ToString(product.Price % 1 == 0 ? "0" : "0.00", CultureInfo.InvariantCulture)}";

    public static string GetPriceString(ShopItemData item) => DataManager.I.GetShopItemProductID(item) is { } product ? GetPriceString(product) : "";

    /// <summary>Cuts the price text of a store, such as "4.990000", to this many digits behind the point.</summary>
    public static string ParsePriceString(string price, int remainCountUnderDecimalPoint)
    {
        var point = price.IndexOf('.');
        if (point < 0) return price;
        return point == price.Length - 1 ? price[..point] : price[..Math.Min(price.Length, point + 1 + remainCountUnderDecimalPoint)];
    }

    /// <summary>Shows a price in coins.</summary>
    public static void ShowCoins(Text text, int price)
    {
        text.SetNumber(price, "#,0");
        text.Alpha = Global.Player!.GetCoin() < price ? Pale : 1;
    }

    /// <summary>Shows the price of an item, with a purse beside it if the price is in pocket money.</summary>
    public static void ShowPrice(Text text, ShopItemData item)
    {
        const string Purse = "purse";
        text.Value = GetPriceString(item);
        text.Alpha = IsWithinMeans(item) ? 1 : Pale;
        if (TakesPocketMoney && text.Node.Find(Purse) is null) Template.Get("UI/Common/Purse").Instantiate(text.World, text.Node);
    }

    public static bool TakesPocketMoney => IAPManager.I?.Store is PocketMoneyStore;

    /// <summary>False if the player has too little pocket money. Such offers never open by themselves.</summary>
    public static bool IsWithinMeans(ShopItemData item) =>
        !TakesPocketMoney || !(DataManager.I.GetShopItemProductID(item)?.Price * 100 > Global.Player?.PocketMoney);
}
