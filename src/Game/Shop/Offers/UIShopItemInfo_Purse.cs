namespace Fernwick;

/// <summary>Tells players what they pay with. It stands above the first price that is not in coins,
/// so that nobody takes play money for real money.</summary>
public sealed class UIShopItemInfo_Purse : AUIShopItemInfo
{
    Text _haveText = null!, _noteText = null!;

    /// <summary>True if the store takes pocket money, or has a note for its buyers.</summary>
    public static bool HasWords => IAPManager.I?.Store is PocketMoneyStore or { NoteID: not "" };

    protected override void OnSetInfo()
    {
        var have = Global.Player!.PocketMoney;
        (_haveText.Value, _noteText.Value) = IAPManager.I?.Store is { } store and not PocketMoneyStore
            ? (StringDataManager.I.GetString(store.NoteID), "")
            : (StringDataManager.I.GetString("pocket_money.have", PocketMoney.Write(have)), PocketMoney.GetOutlook(have));
    }
}
