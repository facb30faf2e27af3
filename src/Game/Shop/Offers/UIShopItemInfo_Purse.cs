namespace Fernwick;

/// What there is to pay with, before the first price that is no coin: nobody takes play money for real.
public sealed class UIShopItemInfo_Purse : AUIShopItemInfo
{
    Text _haveText = null!, _noteText = null!;

    /// A store may have nothing to say.
    public static bool HasWords => IAPManager.I?.Store is PocketMoneyStore or { NoteID: not "" };

    protected override void OnSetInfo()
    {
        var have = Global.Player!.PocketMoney;
        (_haveText.Value, _noteText.Value) = IAPManager.I?.Store is { } store and not PocketMoneyStore
            ? (StringDataManager.I.GetString(store.NoteID), "")
            : (StringDataManager.I.GetString("pocket_money.have", PocketMoney.Write(have)), PocketMoney.GetOutlook(have));
    }
}
