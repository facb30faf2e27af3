namespace Fernwick;

/// <summary>The sheet of the practice shop. Plain on purpose: it stands for a shop outside of the game.</summary>
public sealed class UIPracticeStore : AStoreSheet<PracticeStore.Answer>
{
    Text _titleText = null!, _priceText = null!;

    protected override PracticeStore.Answer Cancel => PracticeStore.Answer.Cancel;

    public static void Show(StoreProduct product, Action<PracticeStore.Answer> onAnswer)
    {
        var sheet = Show<UIPracticeStore>("UI/Screens/Misc/PracticeStore", onAnswer);
        sheet._titleText.Key = DataManager.I.GetShopItemDataByProductID(product.ID)?.titleID ?? "";
        sheet._priceText.Value = Prices.GetPriceString(product);
    }

    void OnBtnBuy() => Answer(PracticeStore.Answer.Buy);
    void OnBtnDecline() => Answer(PracticeStore.Answer.Decline);
}
