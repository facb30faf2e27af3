namespace Fernwick;

/// <summary>Fog or a parcel over a cell, with a picture of what lies below.</summary>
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

    // ---- animations; each returns its tween, so that callers can wait for its end

    /// <summary>Plays the animation of a cover that opens.</summary>
    public Tween PlayAnimCloud1Remove() => _mergeCoverElementView?.PlayRemove() ?? default;

    /// <summary>Fades out the picture of the thicker cover that was here before.</summary>
    public Tween ChangeCloud2ToCloud1() => _mergeCoverElementView?.PlayThinning() ?? default;
    public Tween PlayTweenStuck() => _mergeCoverElementView?.PlayTweenStuck() ?? default;
}
