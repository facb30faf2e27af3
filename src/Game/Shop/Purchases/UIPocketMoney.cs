namespace Fernwick;

/// <summary>Asks whether to buy something for pocket money. Shows what is left then, or how long the player has to save for it.</summary>
public sealed class UIPocketMoney : AStoreSheet<bool>
{
    /// <summary>Least distance between the button that pays and the last touch, so that a second tap doesn't pay.</summary>
    const float Distance = 40;

    Node _pay = null!;
    Text _titleText = null!, _haveText = null!, _leftText = null!, _payText = null!;
    UIRewardRow _reward = null!;
    bool _isEnough;

    protected override bool Cancel => false;

    /// <summary>Without enough money there is nothing to pay by accident, so the sheet can soon be closed.</summary>
    protected override float LongestCalm => _isEnough ? base.LongestCalm : 1;

    public static void Show(StoreProduct product, Action<bool> onAnswer)
    {
        var sheet = Show<UIPocketMoney>("UI/Screens/Misc/PocketMoney", onAnswer);
        var (texts, have, price) = (StringDataManager.I, Global.Player!.PocketMoney, (int)(product.Price * 100));
        var item = DataManager.I.GetShopItemDataByProductID(product.ID);
        sheet._titleText.Key = item?.titleID ?? "";
        sheet._reward.SetInfo(DataManager.I.GetRewardData(item?.rewardID ?? 0));
        sheet._haveText.Value = texts.GetString("pocket_money.have", PocketMoney.Write(have));
        sheet._isEnough = price <= have;
        sheet._payText.Value = sheet._isEnough
            ? texts.GetString("pocket_money.pay", PocketMoney.Write(price))
            : texts.GetString("common.button_ok");
        sheet._leftText.Value = sheet._isEnough
            ? texts.GetString("pocket_money.left", PocketMoney.Write(have - price))
            : texts.GetString("pocket_money.short", PocketMoney.Write(price - have), PocketMoney.CountWeeks(price - have));
    }

    protected override void OnStart()
    {
        MakeWay();
        base.OnStart();
    }

    /// <summary>Moves the sheet if the button that pays would lie under the finger.</summary>
    void MakeWay()
    {
        var (finger, place) = (World.Input.PointerPosition, _pay.Rect!.WorldBox);
        var unit = place.Height / _pay.Rect.Size.Y;
        var (up, down) = (finger.Y - place.Min.Y + Distance * unit, place.Max.Y - finger.Y + Distance * unit);
        if (up < 0 || down < 0 || finger.X < place.Min.X || finger.X > place.Max.X) return;
        _sheet.Rect!.AnchoredPosition += new Vector2(0, (up < down ? up : -down) / unit);
    }

    void OnBtnPay() => Answer(_isEnough);
}
