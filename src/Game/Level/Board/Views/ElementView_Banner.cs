namespace Fernwick;

/// <summary>A strip of cloth over several cells. If a part is torn off, the part beside it shows a cut edge.</summary>
public sealed class ElementView_Banner : ElementView
{
    readonly Sprite _icon = null!;
    readonly Picture _sprite_Single = null!, _sprite_Top = null!, _sprite_TopCut = null!, _sprite_Mid = null!, _sprite_MidCut = null!,
        _sprite_MidCutTop = null!, _sprite_MidCutBottom = null!, _sprite_Bottom = null!, _sprite_BottomCut = null!;
    bool _isTop, _isBottom;

    public override void SetConnectedObject(Coord coord, List<MaskedDirection> neighbours)
    {
        if (World.Find<InGameManager>()?.Board is not { } board) return;
        _isTop = board.GetCellInView(coord.Up()) is null;
        _isBottom = !neighbours.Exists(static near => near.ContainsFlag(MaskedDirection.Bottom));
        UpdateConnected(board, coord);
    }

    void UpdateConnected(Board board, Coord coord)
    {
        var hasAbove = board.GetCoverElement(coord.Up()) is not null;
        var hasBelow = board.GetCoverElement(coord.Down()) is not null;
        _icon.Picture = (_isTop, _isBottom) switch
        {
            (true, true) => _sprite_Single,
            (true, false) => hasBelow ? _sprite_Top : _sprite_TopCut,
            (false, true) => hasAbove ? _sprite_Bottom : _sprite_BottomCut,
            _ => hasAbove ? hasBelow ? _sprite_Mid : _sprite_MidCutBottom : hasBelow ? _sprite_MidCutTop : _sprite_MidCut,
        };
    }

    /// <summary>The effect tears this part in two: the upper half is cut at its lower edge, and the lower half at its upper edge.</summary>
    public override Node? InstantiateDieEffect()
    {
        const int Red = 0;
        var effect = base.InstantiateDieEffect();
        effect?.Get<StripEffect>()?.UpdateSprTexture(_isTop ? _sprite_TopCut : _sprite_MidCutBottom,
            _isBottom ? _sprite_BottomCut : _sprite_MidCutTop, Red);
        return effect;
    }

    public override void OnDie(Coord coord)
    {
        if (World.Find<InGameManager>()?.Board is not { } board) return;
        if (!_isTop && board.GetCoverElement(coord.Up())?.View is ElementView_Banner above) above.UpdateConnected(board, coord.Up());
        if (!_isBottom && board.GetCoverElement(coord.Down())?.View is ElementView_Banner below) below.UpdateConnected(board, coord.Down());
    }
}
