namespace Fernwick;

/// <summary>A view that joins with its neighbours of the same kind: the picture of each corner depends on the cells beside it.</summary>
public sealed class ElementView_ConnectedArea : ElementView
{
    readonly CornerInfo _topLeft = null!, _topRight = null!, _bottomLeft = null!, _bottomRight = null!;
    MaskedDirection _near;

    public override bool JoinsNeighbours => true;

    /// <summary>Returns the effect of a hit. The last hit uses the same effect as the hit before.</summary>
    public override EffectInfo? GetStageHitEffectInfo(int stage) => base.GetStageHitEffectInfo(Math.Max(stage, 1));

    public override void SetConnectedObject(Coord coord, List<MaskedDirection> neighbours)
    {
        if (neighbours.Count == 0) return;
        _near = neighbours[0];
        ShowCorners(LastStage);
    }

    protected override void ShowStage(int stage)
    {
        base.ShowStage(stage);
        LastStage = stage;
        ShowCorners(stage);
    }

    void ShowCorners(int stage)
    {
        _topLeft.Show(CalculateConnectedFlag(MaskedDirection.Left, MaskedDirection.Top, MaskedDirection.TopLeft, _near), stage);
        _topRight.Show(CalculateConnectedFlag(MaskedDirection.Right, MaskedDirection.Top, MaskedDirection.TopRight, _near), stage);
        _bottomLeft.Show(CalculateConnectedFlag(MaskedDirection.Left, MaskedDirection.Bottom, MaskedDirection.BottomLeft, _near), stage);
        _bottomRight.Show(CalculateConnectedFlag(MaskedDirection.Right, MaskedDirection.Bottom, MaskedDirection.BottomRight, _near), stage);
    }

    static SeparatedSpriteFlag CalculateConnectedFlag(MaskedDirection side, MaskedDirection end, MaskedDirection diagonal, MaskedDirection near) =>
        (near.ContainsFlag(side), near.ContainsFlag(end), near.ContainsFlag(diagonal)) switch
        {
            (true, true, true) => SeparatedSpriteFlag.EmptyOutline,
            (true, true, false) => SeparatedSpriteFlag.InnerCornerOnly,
            (true, false, true) => SeparatedSpriteFlag.HorizontalAndDiagonal,
            (false, true, true) => SeparatedSpriteFlag.VerticalAndDiagonal,
            (false, true, false) => SeparatedSpriteFlag.VerticalOnly,
            (true, false, false) => SeparatedSpriteFlag.HorizontalOnly,
            _ => SeparatedSpriteFlag.OuterCornerOnly,
        };

    /// <summary>Pictures of one corner: first those of stage 1, in the order of `SeparatedSpriteFlag`, then those of the other stages.</summary>
    public sealed class CornerInfo
    {
        const int Flags = (int)SeparatedSpriteFlag.EmptyOutline + 1;

        public Sprite renderer = null!;
        public List<Picture> sprites = [];

        internal void Show(SeparatedSpriteFlag flag, int stage) =>
            renderer.Picture = sprites[(Math.Clamp(stage, 1, sprites.Count / Flags) - 1) * Flags + (int)flag];
    }
}
