namespace Fernwick;

/// The sheet of the practice shop, above the whole game. Plain on purpose: it stands for a shop outside of it.
public sealed class UIPracticeStore : Component
{
    const float SlideSeconds = 0.24f;

    Text _titleText = null!, _priceText = null!;
    Node _sheet = null!;
    Action<PracticeStore.Answer>? _onAnswer;

    public static void Show(StoreProduct product, Action<PracticeStore.Answer> onAnswer)
    {
        var world = World.Current;
        var sheet = Template.Get("UI/Screens/Misc/PracticeStore").Instantiate(world, UIManager.I.OverlayCanvas.Node).Require<UIPracticeStore>();
        sheet._onAnswer = onAnswer;
        sheet._titleText.Key = DataManager.I.GetShopItemDataByProductID(product.ID)?.titleID ?? "";
        sheet._priceText.Value = Purchases.GetPriceString(product);
    }

    protected override void OnStart()
    {
        var place = _sheet.Rect!.AnchoredPosition;
        _sheet.Rect.AnchoredPosition = place - new Vector2(0, _sheet.Rect.Size.Y);
        _sheet.MoveAnchoredTo(place, SlideSeconds).Ease(Ease.OutCubic).RealTime();
    }

    /// No screen hears of keys meanwhile.
    protected override void OnUpdate()
    {
        foreach (var press in World.Input.Keys)
        {
            if (press is { Key: Key.Escape, IsRepeat: false }) OnBtnCancel();
        }
    }

    void OnBtnBuy() => Answer(PracticeStore.Answer.Buy);
    void OnBtnDecline() => Answer(PracticeStore.Answer.Decline);
    void OnBtnCancel() => Answer(PracticeStore.Answer.Cancel);

    void Answer(PracticeStore.Answer answer)
    {
        var onAnswer = _onAnswer;
        _onAnswer = null;
        if (onAnswer is null) return;
        Node.Destroy();
        onAnswer(answer);
    }
}
