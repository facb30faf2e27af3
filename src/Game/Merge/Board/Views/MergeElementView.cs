namespace Fernwick;

/// <summary>Draws an element as one picture.</summary>
public class MergeElementView : AMergeElementView
{
    readonly Node _pivot = null!;
    readonly Sprite _icon = null!;

    /// <summary>`_iconRecommend`: light behind a highlighted element.
    /// `_ready`: larger light behind an element that a hint tells the player to bring to a building site.</summary>
    readonly Node? _iconRecommend = null, _ready = null;

    /// <summary>`_rise`: animation of a finished building. `_feast`: effect around the building. Both are null for other elements.</summary>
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

    /// <summary>Hides the picture of an element under a cover, because the cover shows the same picture.</summary>
    public void HideUnderCover()
    {
        if (MergePlay.MergeInfo.GetMergeBaseElementData(UID) is { } record)
            _pivot.Active = MergePlay.MergeInfo.GetMergeCoverElementData(record.coord) is null;
    }

    /// <summary>Shows the picture when an island is cleared. The record may already be on the next island then,
    /// so it can't tell whether a cover lies here.</summary>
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

    /// <summary>Shakes the picture to show that something isn't possible.</summary>
    public Tween PlayTweenStuck()
    {
        World.Tweens.Kill(_pivot, complete: true);
        return _pivot.Shake(new(12, 0), 0.26f);
    }

    public Tween PlayTweenRemove() => _pivot.ScaleTo(0, 0.16f).Ease(Ease.InBack);

    // ---- buildings only

    /// <summary>Plays the celebration of a finished building. Returns its length in seconds.</summary>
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

    // ---- building sites only

    /// <summary>Returns the point to which a delivered thing flies. Call this once for each thing, because it reserves the place.</summary>
    public virtual Vector2 FindPlaceFor(int consumedElementID) => Node.WorldPosition;

    /// <summary>Lets the sign for this thing pulse, as a hint.</summary>
    public virtual void PointAtSign(int elementID) { }
    public virtual bool IsPointing() => false;
    public virtual void StopPointing() { }
    public virtual void ShowDelivery(Action? consumeCallback) => consumeCallback?.Invoke();
}
