namespace Fernwick;

/// A cloud or a parcel over a cell. What lies beneath is painted on it.
public sealed class MergeCoverElement : AMergeElement
{
    MergeCoverElementView? _mergeCoverElementView;

    public MergeCoverElementObjectData ObjectData { get; private set; } = new();
    public override AMergeElementView? View => _mergeCoverElementView;
    public List<Coord> GetCoordOffsetList() => ObjectData.GetCoordOffsetList();

    public override void InitBeforeSetElementToBoard(int elementID, uint uid, int episodeID)
    {
        base.InitBeforeSetElementToBoard(elementID, uid, episodeID);
        ObjectData = MergeCoverElementObjectData.Find(elementID) ?? ObjectData;
        _mergeCoverElementView = Template.Get($"Merge/ElementView/Cover/mergeCoverElementView_{elementID}").Instantiate(World, Node)
            .Get<MergeCoverElementView>();
        if (_mergeCoverElementView is null) Log.Error("Merge", $"merge cover element view is null. ID:{elementID}");
        else _mergeCoverElementView.SetInfo(elementID, uid, episodeID);
    }

    public void InitAfterSetElementToBoard(MergeData mergeInfo)
    {
        _mergeCoverElementView?.InitSpriteRenderer(mergeInfo);
        _mergeCoverElementView?.PlayAnim();
    }

    public override void RecommendMerge() => _mergeCoverElementView?.ShowRecommend(true);
    public void ResetRecommendElement() => _mergeCoverElementView?.ShowRecommend(false);

    // ---- moves: each answers what plays, for whoever waits for its end

    /// It opens, and is gone. Over a building site it is the same, only larger.
    public Tween PlayAnimCloud1Remove() => _mergeCoverElementView?.PlayRemove() ?? default;

    /// It has been thinned by a neighbour: shows what it was, and how it became what it is.
    public Tween ChangeCloud2ToCloud1() => _mergeCoverElementView?.PlayThinning() ?? default;
    public Tween PlayTweenStuck() => _mergeCoverElementView?.PlayTweenStuck() ?? default;
}
