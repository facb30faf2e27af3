namespace Fernwick;

/// A cloud or a parcel over a cell. What lies beneath is painted on it.
public sealed class MergeCoverElement : AMergeElement
{
    Node _toastParentTransform = null!;
    MergeCoverElementView? _mergeCoverElementView;

    public MergeCoverElementObjectData ObjectData { get; private set; } = new();
    public override AMergeElementView? View => _mergeCoverElementView;
    public override List<Coord> GetCoordOffsetList() => ObjectData.GetCoordOffsetList();
    public Vector2 GetToastParentPosition() => _toastParentTransform.WorldPosition;

    public override void InitBeforeSetElementToBoard(int elementID, uint uid, int episodeID)
    {
        base.InitBeforeSetElementToBoard(elementID, uid, episodeID);
        ObjectData = MergeCoverElementObjectData.Find(elementID) ?? ObjectData;
        _mergeCoverElementView = Template.Get($"Merge/ElementView/Cover/mergeCoverElementView_{elementID}").Instantiate(World, Node).Get<MergeCoverElementView>();
        if (_mergeCoverElementView is null) Log.Error("Merge", $"merge cover element view is null. ID:{elementID}");
        else _mergeCoverElementView.SetInfo(elementID, uid, episodeID);
    }

    public override void InitAfterSetElementToBoard(MergeData mergeInfo)
    {
        _mergeCoverElementView?.InitSpriteRenderer(mergeInfo);
        MergeManager.I.MergeAnimationManager.PlayInitialAnimCoverElementView(this);
    }

    public override void RecommendMerge() => _mergeCoverElementView?.ShowRecommend(true);
    public override void ResetRecommendElement() => _mergeCoverElementView?.ShowRecommend(false);

    // ---- moves: whoever waits for one asks the player that they answer

    public void PlayAnimCoverElementView() => _mergeCoverElementView?.PlayAnim(ObjectData.unlockByType);
    public ClipPlayer? PlayAnimCloud1Remove() => _mergeCoverElementView?.PlayClip("ani_mergeEmt_cloud01_remove");
    public ClipPlayer? PlayAnimCloudLandmark() => _mergeCoverElementView?.PlayClip("ani_mergeEmt_cloud_landmark");

    /// It has been thinned by a neighbour: shows what it was, and how it became what it is.
    public ClipPlayer? ChangeCloud2ToCloud1() => _mergeCoverElementView?.PlayClip("ani_mergeEmt_cloud02_moveTo01");
    public Tween PlayTweenStuck() => _mergeCoverElementView?.PlayTweenStuck() ?? default;
}
