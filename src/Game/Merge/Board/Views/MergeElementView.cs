namespace Fernwick;

/// One picture, and a light behind it while it is hinted at. It hops in a greater one while a building waits for it.
public class MergeElementView : AMergeElementView
{
    readonly Node _pivot = null!;
    readonly Sprite _icon = null!;
    readonly Node? _iconRecommend = null, _ready = null;

    /// Of a building: how it comes to stand, and what is set off round it.
    readonly ClipPlayer? _rise = null;
    readonly Template? _feast = null;
    Node? _fireworks;

    public MergeElementData TableData { get; private set; } = null!;
    protected Sprite Icon => _icon;

    public void SetInfo(int id, uint uid, int episodeID, MergeElementData tableData)
    {
        TableData = tableData;
        SetInfo(id, uid, episodeID);
        OnSetInfo();
        HideUnderCover();
    }

    protected virtual void OnSetInfo()
    {
        _icon.SetSprite(MergePlay.GetMergeBaseElementViewImagePath(EpisodeID, ID));
        if (MergeIDs.IsLandmark(ID)) IslandLight.Of(EpisodeID).ColourBuilding(Node);
    }

    /// What lies under a lid is painted on it.
    public void HideUnderCover()
    {
        if (MergePlay.MergeInfo.GetMergeBaseElementData(UID) is { } record)
            _pivot.Active = MergePlay.MergeInfo.GetMergeCoverElementData(record.coord) is null;
    }

    /// The lid is gone, whatever the record says of this cell: it may be on another island.
    public void Uncover() => _pivot.Active = true;

    public int GetSortingOrder() => _icon.SortingOrder;

    public void ShowRecommend(bool isShown)
    {
        if (_iconRecommend is not null) _iconRecommend.Active = isShown;
    }

    public void ShowReady(bool isShown)
    {
        if (_ready is not null) _ready.Active = isShown;
    }

    /// It can't do that.
    public Tween PlayTweenStuck()
    {
        World.Tweens.Kill(_pivot, complete: true);
        return _pivot.Shake(new(12, 0), 0.26f);
    }

    public Tween PlayTweenRemove() => _pivot.ScaleTo(0, 0.16f).Ease(Ease.InBack);

    // ---- what only a building has

    /// Seconds that it lasts.
    public float PlayFeast()
    {
        _fireworks = _feast?.Instantiate(World, Node);
        return _rise?.Play() is true ? _rise.LengthOf() : 0;
    }

    public void EndFeast()
    {
        _fireworks?.Destroy();
        _rise?.JumpToEnd();
    }

    // ---- what only a building site has

    /// Where a thing goes that it is given. Asked once for each.
    public virtual Vector2 FindPlaceFor(int consumedElementID) => Node.WorldPosition;

    /// The sign for this thing calls it.
    public virtual void PointAtSign(int elementID) { }
    public virtual bool IsPointing() => false;
    public virtual void StopPointing() { }
    public virtual void ShowDelivery(Action? consumeCallback) => consumeCallback?.Invoke();
}
