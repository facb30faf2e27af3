namespace Fernwick;

/// <summary>A thing that a building site wants for one of its cells: a sign with its picture, and after the delivery the thing itself.</summary>
public sealed class MergeLandmarkIcon : Component
{
    /// <summary>`Steps`: number of steps in which the rim of the sign fills.
    /// `MostUnmade`: number of steps that can be filled while the thing itself isn't made yet.</summary>
    const int Steps = 48, MostUnmade = 42;

    readonly Coord _offset = default;
    readonly Node _sign = null!;
    readonly Sprite _share = null!, _wanted = null!, _delivered = null!;

    /// <summary>Offset of the thing's cell from the site's own cell.</summary>
    public Coord Offset => _offset;
    public int ID { get; private set; }

    /// <summary>True once the thing has been delivered or is flying here.</summary>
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

    /// <summary>Shows or hides the sign. After the delivery it stays hidden.</summary>
    public void ShowSign(bool isShown)
    {
        isShown &= !IsDelivered;
        if (isShown == _sign.Active) return;
        _sign.Active = isShown;
        _sign.Scale = Vector2.Zero;
        _sign.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
    }

    /// <summary>Fills the rim of the sign with the share of the thing that the player has.
    /// The rim is full only when the thing itself is made.</summary>
    public void ShowShare(MergeWish wish)
    {
        var steps = MathF.Ceiling((float)wish.Owned / wish.Worth * (wish.IsMade ? Steps : MostUnmade));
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
