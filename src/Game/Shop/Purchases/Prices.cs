using System.Globalization;

namespace Fernwick;

/// Writes prices. Those that the player can't pay yet are paler.
public static class Prices
{
    /// Alpha of a price that the player can't pay yet.
    const float Pale = 0.7f;

    /// Returns the price as the language writes it, such as "ƒ4.99". If the store doesn't know the product, it is the price from the table.
    public static string GetPriceString(InAppPurchaseData product) =>
        IAPManager.I?.Store?.Find(product.productID) is { } sold ? GetPriceString(sold)
        : product.Price > 0 ? GetPriceString(StoreProduct.Of(product)) : "";

    public static string GetPriceString(StoreProduct product) =>
        product.Currency == "USD" ? StringDataManager.I.GetString("shop.price", product.Price)
        : $"{product.Currency} {product.Price.ToString(product.Price % 1 == 0 ? "0" : "0.00", CultureInfo.InvariantCulture)}";

    public static string GetPriceString(ShopItemData item) => DataManager.I.GetShopItemProductID(item) is { } product ? GetPriceString(product) : "";

    /// Cuts the price text of a store, such as "4.990000", to this many digits behind the point.
    public static string ParsePriceString(string price, int remainCountUnderDecimalPoint)
    {
        var point = price.IndexOf('.');
        if (point < 0) return price;
        return point == price.Length - 1 ? price[..point] : price[..Math.Min(price.Length, point + 1 + remainCountUnderDecimalPoint)];
    }

    /// Shows a price in coins.
    public static void ShowCoins(Text text, int price)
    {
        text.SetNumber(price, "#,0");
        text.Alpha = Global.Player!.GetCoin() < price ? Pale : 1;
    }

    /// Shows the price of an item, with a purse beside it if the price is in pocket money.
    public static void ShowPrice(Text text, ShopItemData item)
    {
        const string Purse = "purse";
        text.Value = GetPriceString(item);
        text.Alpha = IsWithinMeans(item) ? 1 : Pale;
        if (TakesPocketMoney && text.Node.Find(Purse) is null) Template.Get("UI/Common/Purse").Instantiate(text.World, text.Node);
    }

    public static bool TakesPocketMoney => IAPManager.I?.Store is PocketMoneyStore;

    /// False if the player has too little pocket money. Such offers never open by themselves.
    public static bool IsWithinMeans(ShopItemData item) =>
        !TakesPocketMoney || !(DataManager.I.GetShopItemProductID(item)?.Price * 100 > Global.Player?.PocketMoney);
}
