namespace Fernwick;

/// <summary>The shelf with the things that coins buy.</summary>
public sealed class UIShopItemInfo_Shelf : AUIShopItemInfo
{
    readonly List<UIShelfGood> _places = [];

    protected override void OnSetInfo()
    {
        var goods = ShelfGood.FindAll(Global.Player!);
        for (var i = 0; i < _places.Count; i++)
        {
            _places[i].Node.Active = i < goods.Count;
            if (i < goods.Count) _places[i].SetInfo(goods[i]);
        }
    }
}
