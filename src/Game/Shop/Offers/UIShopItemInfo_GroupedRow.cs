namespace Fernwick;

/// <summary>Small items side by side.</summary>
public sealed class UIShopItemInfo_GroupedRow : AUIShopItemInfo
{
    readonly List<UIMiniShopItemCoin> _units = [];

    protected override void OnSetInfo()
    {
        for (var i = 0; i < _units.Count; i++)
        {
            _units[i].Node.Active = i < Data.Items.Count;
            if (i < Data.Items.Count) _units[i].SetInfo(Data, Data.Items[i]);
        }
    }
}
