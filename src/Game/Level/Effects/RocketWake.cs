namespace Fernwick;

/// <summary>Shakes the elements on both sides of a firecracker as it flies past.</summary>
public sealed class RocketWake : Component
{
    const float Push = 0.12f;

    Coord? _last;

    protected override void OnEnable() => _last = null;

    protected override void OnLateUpdate()
    {
        if (World.Find<InGameManager>()?.Board is not { } board) return;
        var coord = board.GetCoord(Node.WorldPosition);
        if (_last is { } last && last != coord)
        {
            var side = new Coord(Math.Sign(coord.y - last.y), Math.Sign(coord.x - last.x));
            Nudge(board, coord, side);
            Nudge(board, coord, side * -1);
        }
        _last = coord;
    }

    static void Nudge(Board board, Coord coord, Coord side)
    {
        if (board.GetCellInView(coord + side) is not { } cell) return;
        var push = new Vector2(side.x, side.y) * Push;
        cell.BaseElement?.View?.Nudge(push);
        cell.CoverElement?.View?.Nudge(push);
    }
}
