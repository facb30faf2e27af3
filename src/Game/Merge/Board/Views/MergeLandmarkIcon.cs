namespace Fernwick;

/// What a building site wants for one of its cells: a sign with its picture, and then the thing itself.
public sealed class MergeLandmarkIcon : Component
{
    /// So finely the rim fills: more can't be seen. What has yet to merge leaves a gap.
    const int Steps = 48, MostUnmade = 42;

    readonly Coord _offset = default;
    readonly Node _sign = null!;
    readonly Sprite _share = null!, _wanted = null!, _delivered = null!;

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
        _sign.Active = !isDelivered;
    }

    /// Or there is something else to begin with.
    public void ShowSign(bool isShown)
    {
        isShown &= !IsDelivered;
        if (isShown == _sign.Active) return;
        _sign.Active = isShown;
        _sign.Scale = Vector2.Zero;
        _sign.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
    }

    /// How much of it lies there already goes round the rim of its sign. It closes when the thing itself lies there.
    public void ShowShare(MergeWish wish)
    {
        var steps = MathF.Ceiling((float)wish.There / wish.Worth * (wish.IsMade ? Steps : MostUnmade));
        _share.Node.Active = steps > 0;
        _share.Material!.Set("_FillAmount", steps / Steps);
    }

    public void PlayArrival()
    {
        _delivered.Node.Scale = new(1.4f);
        _delivered.Node.ScaleTo(1, 0.2f).Ease(Ease.OutBack);
    }

    public void PlayActiveAnim() => _sign.ScaleTo(1.14f, 0.4f).Ease(Ease.InOutSine).Loops(-1, yoyo: true);

    public void PlayIdleAnim()
    {
        World.Tweens.Kill(_sign);
        _sign.Scale = Vector2.One;
    }
}
