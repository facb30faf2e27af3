namespace Fernwick;

/// <summary>A film strip. Masks cut out the light in its windows,
/// so the masks must change their sorting layer and order together with the view.</summary>
public sealed class ElementView_CameraFilm : ElementView
{
    readonly record struct SpriteMaskInfo(SpriteMask Mask, int FrontSortingLayer, int FrontOrder, int BackSortingLayer, int BackOrder);

    SpriteMaskInfo[] _spriteMaskInfos = [];

    protected override void OnAwake() =>
        _spriteMaskInfos = [.. Node.FindAll<SpriteMask>()
            .Select(static mask => new SpriteMaskInfo(mask, mask.FrontSortingLayer, mask.FrontOrder, mask.BackSortingLayer, mask.BackOrder))];

    public override void ChangeSortingLayer(int from, int to)
    {
        base.ChangeSortingLayer(from, to);
        foreach (var (mask, _, _, _, _) in _spriteMaskInfos)
        {
            if (mask.FrontSortingLayer == from) mask.FrontSortingLayer = to;
            if (mask.BackSortingLayer == from) mask.BackSortingLayer = to;
        }
    }

    public override void SetSortingLayer(int sortingLayer)
    {
        base.SetSortingLayer(sortingLayer);
        foreach (var (mask, _, _, _, _) in _spriteMaskInfos) mask.FrontSortingLayer = mask.BackSortingLayer = sortingLayer;
    }

    public override void ResetSortingLayer()
    {
        base.ResetSortingLayer();
        foreach (var info in _spriteMaskInfos)
            (info.Mask.FrontSortingLayer, info.Mask.BackSortingLayer) = (info.FrontSortingLayer, info.BackSortingLayer);
    }

    public override void SetSortingOrder(int order)
    {
        base.SetSortingOrder(order);
        foreach (var info in _spriteMaskInfos) (info.Mask.FrontOrder, info.Mask.BackOrder) = (order + info.FrontOrder, order + info.BackOrder);
    }
}
