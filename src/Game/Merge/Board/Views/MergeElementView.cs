namespace Fernwick;

/// One picture, with a copy that glows while it is hinted at.
public class MergeElementView : AMergeElementView
{
    Node _pivot = null!;
    Sprite _icon = null!;
    Node? _iconRecommend;
    TweenAnimation _tweenStuck = null!, _tweenRemove = null!;

    /// Where a star starts that a finished building sends.
    public Node? MoveEffectStartPos { get; private set; }
    public MergeElementData TableData { get; private set; } = null!;
    protected Sprite Icon => _icon;

    public void SetInfo(int id, uint uid, int episodeID, MergeElementData tableData)
    {
        TableData = tableData;
        SetInfo(id, uid, episodeID);
        OnSetInfo();
        UpdateTransform();
    }

    protected virtual void OnSetInfo() => _icon.SetSprite(LocalLogic.GetMergeBaseElementViewImagePath(EpisodeID, ID));

    public override void ResetObject()
    {
        base.ResetObject();
        _pivot.ResetLocal();
    }

    /// What lies under a lid is painted on it.
    public void UpdateTransform()
    {
        if (LocalLogic.MergeInfo.GetMergeBaseElementData(UID) is { } record) _pivot.Active = LocalLogic.MergeInfo.GetMergeCoverElementData(record.coord) is null;
    }

    public int GetSortingOrder() => _icon.SortingOrder;

    public void ShowRecommend(bool isShown)
    {
        if (_iconRecommend is not null) _iconRecommend.Active = isShown;
    }

    public Tween PlayTweenStuck() => _tweenStuck.Replay();
    public Tween PlayTweenRemove() => _tweenRemove.Replay();

    // ---- what only a building site has

    /// Where a thing goes that it is given. Asked once for each.
    public virtual Vector2 FindChangeViewPos(int consumedElementID) => Node.WorldPosition;
    public virtual void PlayActiveAnimNextLandmarkIcon(int elementID) { }
    public virtual bool IsPlayingActiveAnim() => false;
    public virtual void PlayIdleAnimLastActivatedLandmarkIcon() { }
    public virtual void ActiveNextSubView(MergeData mergeData, Action? consumeCallback) => consumeCallback?.Invoke();
}
