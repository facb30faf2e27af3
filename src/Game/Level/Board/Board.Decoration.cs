namespace Fernwick;

/// <summary>Draws the tiles under the cells, the frame around them, the ends of portals, and the holes through which sinkers leave.</summary>
public sealed partial class Board
{
    /// <summary>Quarter tiles: the position relative to the middle of the cell,
    /// and the direction of the neighbours that decide the picture.</summary>
    static readonly (Vector2 Offset, int DX, int DY)[] _quarters = [(new(-0.25f, -0.25f), -1, -1), (new(-0.25f, 0.25f), -1, 1),
        (new(0.25f, -0.25f), 1, -1), (new(0.25f, 0.25f), 1, 1)];

    /// <summary>Colours for the ends of portals, easy to tell apart. After the last colour, the first one is used again.</summary>
    static readonly Color[] _portalColors =
        Array.ConvertAll(["FF5A6E", "49B8FF", "FFD93B", "5FD267", "C07BFF", "FF9A3C", "40E0D0", "FF9AD0", "FFFFFF"], Color.Parse);

    public void SetCellBgEnabled(bool enabled) => _cellBgParent.Active = enabled;

    public void SetCellBGs()
    {
        ClearCellBGs();
        for (var y = MinCoordInView.y - 1; y <= MaxCoordInView.y + 1; y++)
            for (var x = MinCoordInView.x - 1; x <= MaxCoordInView.x + 1; x++) SetCellBg(new(x, y));
        MaskColumns();
        MarkPortals();
    }

    /// <summary>Marks both ends of each portal in the same colour: where elements leave their column, and where they come out.</summary>
    void MarkPortals()
    {
        const float Edge = 0.57f;
        var count = 0;
        foreach (var cell in CellsInView)
        {
            if (cell.PortalExit is not { Coord: var exit }) continue;
            var color = _portalColors[count % _portalColors.Length];
            Mark(GetWorldPos(cell.Coord) - new Vector2(0, Edge), color).Tag = count == 0 ? NodeTags.FirstPortalIn : "";
            Mark(GetWorldPos(exit) + new Vector2(0, Edge), color).Tag = count == 0 ? NodeTags.FirstPortalOut : "";
            count++;
        }

        Node Mark(Vector2 place, Color color)
        {
            var mark = Template.Get("Board/Portal").Instantiate(World, _cellBgParent);
            mark.WorldPosition = place;
            mark.Require<Sprite>().Color = color;
            return mark;
        }
    }

    /// <summary>Hides the elements that wait above each column, even if the columns beside it are higher.</summary>
    void MaskColumns()
    {
        const float Far = 30, Overlap = 0.04f;
        var parts = new List<Box> { new(-Far, -Far, Far + MinCoordInView.x, Far), new(MaxCoordInView.x + 1, -Far, Far, Far) };
        for (var x = MinCoordInView.x; x <= MaxCoordInView.x; x++)
        {
            var top = MaxCoordInView.y;
            while (top > MinCoordInView.y && GetCellInView(new(x, top)) is null) top--;
            parts.Add(new(x - Overlap, -Far, 1 + 2 * Overlap, Far + top - MaxCoordInView.y));
        }
        _elementArea.Require<Mask>().Parts = parts;
    }

    /// <summary>Draws one tile for a cell. An empty place beside cells gets up to four quarter tiles, which are part of the frame.</summary>
    void SetCellBg(Coord coord)
    {
        if (Has(0, 0) == 1)
        {
            var tile = MakeBoardCellBg();
            tile.Node.WorldPosition = GetRawWorldPos(coord.x, coord.y);
            tile.SetFilled();
            return;
        }
        foreach (var (offset, dx, dy) in _quarters)
        {
            int beside = Has(dx, 0), above = Has(0, dy), corner = Has(dx, dy) | beside & above;
            // -1: the neighbour doesn't matter. Only the three neighbours that touch this quarter decide.
            Span<int> sides = [-1, -1, -1, -1, -1, -1, -1, -1];
            sides[dx < 0 ? 0 : 1] = beside;
            sides[dy < 0 ? 2 : 3] = above;
            sides[dx < 0 ? (dy < 0 ? 4 : 5) : (dy < 0 ? 6 : 7)] = corner;
            var frame = Manager.ConstData.GetFrameCellDataIndex(0, sides[0], sides[1], sides[2], sides[3], sides[4], sides[5], sides[6], sides[7]);
            if (frame < 0) continue;
            var tile = MakeBoardCellBg();
            tile.Node.WorldPosition = GetRawWorldPos(coord.x, coord.y) + offset;
            tile.SetSpriteAt(frame);
        }

        int Has(int dx, int dy) => GetCellInView(new(coord.x + dx, coord.y + dy)) is null ? 0 : 1;
    }

    BoardCellBg MakeBoardCellBg() => Template.Get("Board/CellBg").Instantiate(World, _cellBgParent).Require<BoardCellBg>();

    public void ClearCellBGs()
    {
        for (var i = _cellBgParent.Children.Length - 1; i >= 0; i--) _cellBgParent.Children[i].Destroy();
    }

    /// <summary>Shows a hole below each column, unless a portal leads on from its lower end.</summary>
    public void InitSinkhole()
    {
        ResetSinkhole();
        for (var x = 0; x < WidthMax; x++)
        {
            var y = 0;
            while (y < HeightMax && GetCellInView(new(x, y)) is null) y++;
            if (GetCellInView(new(x, y)) is not { } lowest || GetCellInView(lowest.ReceiverCoord) is not null) continue;
            Template.Get("Effect/Misc/Sinkhole").Instantiate(World, _sinkholeParent).WorldPosition = GetWorldPos(new(x, y - 1));
        }
    }

    public IEnumerable<Vector2> Sinkholes => _sinkholeParent.Children.ToArray().Select(static hole => hole.WorldPosition);

    public void ResetSinkhole()
    {
        for (var i = _sinkholeParent.Children.Length - 1; i >= 0; i--) _sinkholeParent.Children[i].Destroy();
    }
}
