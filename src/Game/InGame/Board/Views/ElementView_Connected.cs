/*
 * Views that choose their pictures by what stands beside them. SetConnectedObject brings the
 * neighbours in as direction flags: the area view turns them into one picture for each corner, the
 * chain view into pieces switched on or off. The banner uses them only to find its lower end, and
 * then asks the board which parts are still there. When a banner part dies, OnDie makes the parts
 * above and below choose again.
 */
namespace Fernwick;

/// Joins with its neighbours of the same kind: each corner is drawn by what lies beside it.
public sealed class ElementView_ConnectedArea : ElementView
{
    readonly CornerInfo _topLeft = null!, _topRight = null!, _bottomLeft = null!, _bottomRight = null!;
    /// <summary>
    /// Remembered so that ShowStage can redraw the corners when only the stage changes.
    /// </summary>
    MaskedDirection _near;

    public override void SetConnectedObject(Coord coord, List<ConnectedInfo> connectedInfoList)
    {
        // An empty list leaves the corners as they were; otherwise only the first entry counts.
        if (connectedInfoList.Count == 0) return;
        _near = connectedInfoList[0].maskedDirection;
        ShowCorners(LastStage);
    }

    protected override void ShowStage(int stage)
    {
        base.ShowStage(stage);
        // Stored for SetConnectedObject, which redraws with LastStage when the neighbours change
        // later.
        SetLastStage(stage);
        ShowCorners(stage);
    }

    void ShowCorners(int stage)
    {
        _topLeft.Show(CalculateConnectedFlag(MaskedDirection.Left, MaskedDirection.Top, MaskedDirection.TopLeft, _near), stage);
        _topRight.Show(CalculateConnectedFlag(MaskedDirection.Right, MaskedDirection.Top, MaskedDirection.TopRight, _near), stage);
        _bottomLeft.Show(CalculateConnectedFlag(MaskedDirection.Left, MaskedDirection.Bottom, MaskedDirection.BottomLeft, _near), stage);
        _bottomRight.Show(CalculateConnectedFlag(MaskedDirection.Right, MaskedDirection.Bottom, MaskedDirection.BottomRight, _near), stage);
    }

    /// <summary>
    /// Side is the horizontal neighbour and end the vertical one. With Left and Top present but
    /// TopLeft missing, the top left corner gets InnerCornerOnly. A diagonal neighbour alone makes
    /// no difference: it falls to OuterCornerOnly, just as no neighbour does.
    /// </summary>
    static SeperatedSpriteFlag CalculateConnectedFlag(MaskedDirection side, MaskedDirection end, MaskedDirection diagonal, MaskedDirection near) =>
        (near.HasFlag(side), near.HasFlag(end), near.HasFlag(diagonal)) switch
        {
            (true, true, true) => SeperatedSpriteFlag.EmptyOutline,
            (true, true, false) => SeperatedSpriteFlag.InnerCornerOnly,
            (true, false, true) => SeperatedSpriteFlag.HorizontalAndDiagonal,
            (false, true, true) => SeperatedSpriteFlag.VerticalAndDiagonal,
            (false, true, false) => SeperatedSpriteFlag.VerticalOnly,
            (true, false, false) => SeperatedSpriteFlag.HorizontalOnly,
            _ => SeperatedSpriteFlag.OuterCornerOnly,
        };

    /// The pictures of one corner: those of stage 1 in the order of the flags, then those of further stages.
    public sealed class CornerInfo
    {
        /// <summary>
        /// Relies on EmptyOutline being the highest flag, with the flags counting up from 0.
        /// </summary>
        const int Flags = (int)SeperatedSpriteFlag.EmptyOutline + 1;

        public Sprite renderer = null!;
        public List<Picture> sprites = [];

        /// <summary>
        /// Stages below 1 draw as 1, and those beyond the pictures as the last one. If Flags were
        /// 7, 14 pictures would make 2 stages, and stage 3 with flag 4 would take sprites[(2 - 1) *
        /// 7 + 4], the one at 11. At least one full set is needed, as Math.Clamp throws when its
        /// upper bound is below its lower.
        /// </summary>
        internal void Show(SeperatedSpriteFlag flag, int stage) =>
            renderer.Picture = sprites[(Math.Clamp(stage, 1, sprites.Count / Flags) - 1) * Flags + (int)flag];
    }
}

/// Joined by a piece of chain on each side where a neighbour stands.
public sealed class ElementView_ConnectedArea_EWNS : ElementView
{
    readonly Node? _connect_East = null, _connect_West = null, _connect_South = null, _connect_North = null;

    public override void SetConnectedObject(Coord coord, List<ConnectedInfo> connectedInfoList)
    {
        if (connectedInfoList.Count == 0) return;
        var near = connectedInfoList[0].maskedDirection;
        Show(_connect_East, near.HasFlag(MaskedDirection.Right));
        Show(_connect_West, near.HasFlag(MaskedDirection.Left));
        Show(_connect_North, near.HasFlag(MaskedDirection.Top));
        Show(_connect_South, near.HasFlag(MaskedDirection.Bottom));
    }

    static void Show(Node? connector, bool isConnected)
    {
        // A view may lack some of the pieces; those are passed over.
        if (connector is not null) connector.Active = isConnected;
    }
}

/// A strip of cloth over several cells. Where a part is torn off, the next one shows its cut.
public sealed class ElementView_Banner : ElementView
{
    readonly Sprite _icon = null!;
    readonly Picture _sprite_Single = null!, _sprite_Top = null!, _sprite_TopCut = null!, _sprite_Mid = null!, _sprite_MidCut = null!, _sprite_MidCutTop = null!,
        _sprite_MidCutBottom = null!, _sprite_Bottom = null!, _sprite_BottomCut = null!;
    /// <summary>
    /// The ends of the strip as it was when connected. They stay when parts die, which is how a
    /// torn edge is told from a true end.
    /// </summary>
    bool _isTop, _isBottom;

    public override void SetConnectedObject(Coord coord, List<ConnectedInfo> connectedInfoList)
    {
        if (World.Find<InGameManager>()?.Board is not { } board) return;
        // The top end is where no cell in view lies above; the bottom end is where no entry has a
        // neighbour below, so an empty list counts as bottom too.
        _isTop = board.GetCellInView(coord.Up()) is null;
        _isBottom = !connectedInfoList.Exists(static info => info.maskedDirection.HasFlag(MaskedDirection.Bottom));
        UpdateConnected(board, coord);
    }

    void UpdateConnected(Board board, Coord coord)
    {
        // Any cover element counts here, whether or not it is a banner.
        var hasAbove = board.GetCoverElement(coord.Up()) is not null;
        var hasBelow = board.GetCoverElement(coord.Down()) is not null;
        // A middle part that loses the one below has hasAbove true and hasBelow false, and shows
        // _sprite_MidCutBottom.
        _icon.Picture = (_isTop, _isBottom) switch
        {
            (true, true) => _sprite_Single,
            (true, false) => hasBelow ? _sprite_Top : _sprite_TopCut,
            (false, true) => hasAbove ? _sprite_Bottom : _sprite_BottomCut,
            _ => hasAbove ? hasBelow ? _sprite_Mid : _sprite_MidCutBottom : hasBelow ? _sprite_MidCutTop : _sprite_MidCut,
        };
    }

    /// <summary>
    /// The neighbours look at the board again, so the dying part must already be gone from it, or
    /// they would still count it as present and show no cut.
    /// </summary>
    public override void OnDie(Coord coord)
    {
        if (World.Find<InGameManager>()?.Board is not { } board) return;
        // Uses the neighbour's own _isTop and _isBottom; only its coordinate is handed over.
        if (!_isTop && board.GetCoverElement(coord.Up())?.View is ElementView_Banner above) above.UpdateConnected(board, coord.Up());
        if (!_isBottom && board.GetCoverElement(coord.Down())?.View is ElementView_Banner below) below.UpdateConnected(board, coord.Down());
    }
}
