namespace Fernwick;

/// What a building site wants for one of its cells: a sign with its picture, and then the thing itself.
public sealed class MergeLandMarkIcon : Component
{
    readonly Coord _offset = default;
    readonly Sprite _wanted = null!, _delivered = null!;
    readonly TweenAnimation _tweenActive = null!, _tweenArrival = null!;

    /// The cell, as a step from the site's own.
    public Coord Offset => _offset;
    public int ID { get; private set; }

    /// It is there, or on its way.
    public bool IsTaken { get; set; }
    public bool IsDelivered { get; private set; }

    public void SetInfo(int id, string picture)
    {
        ID = id;
        _wanted.SetSprite(picture);
        _delivered.SetSprite(picture);
    }

    public void ShowDelivered(bool isDelivered)
    {
        PlayIdleAnim();
        IsTaken = IsDelivered = _delivered.Node.Active = isDelivered;
        _tweenActive.Node.Active = !isDelivered;
    }

    public void PlayArrival() => _tweenArrival.Replay();
    public void PlayActiveAnim() => _tweenActive.Replay();

    public void PlayIdleAnim()
    {
        _tweenActive.Kill();
        _tweenActive.Node.ResetLocal();
    }
}
