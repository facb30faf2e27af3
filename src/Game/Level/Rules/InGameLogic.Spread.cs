namespace Fernwick;

/// Honey and its like: after a move in which none of a kind was hit, one of them grows into a neighbouring cell.
public sealed partial class InGameLogic
{
    readonly List<int> _hitSpreadElementIDList = [], _checkedSpreadElementIDList = [];
    uint _lastSpreadMoveUID;

    public void ResetSpread()
    {
        _lastSpreadMoveUID = 0;
        _hitSpreadElementIDList.Clear();
        _checkedSpreadElementIDList.Clear();
    }

    public void AddHitSpreadElementID(int elementID) => _hitSpreadElementIDList.AddUnique(elementID);

    /// Once in each move.
    bool CheckSpread()
    {
        if (_lastSpreadMoveUID == MoveUID) return false;
        _lastSpreadMoveUID = MoveUID;
        _checkedSpreadElementIDList.Clear();
        var hasSpread = false;
        foreach (var cell in Board.CellsInView)
        {
            hasSpread |= Check(cell.BaseElement);
            hasSpread |= Check(cell.CoverElement);
        }
        _hitSpreadElementIDList.Clear();
        return hasSpread;

        bool Check(AElement? element) =>
            element?.IsValidSpread() is true && !_hitSpreadElementIDList.Contains(element.ID) && !_checkedSpreadElementIDList.Contains(element.ID)
                && CheckSpread(element);
    }

    bool CheckSpread(AElement element)
    {
        _checkedSpreadElementIDList.Add(element.ID);
        var isBase = element is ABaseElement;
        var ways = new List<(AElement source, Coord target)>();
        foreach (var cell in Board.CellsInView)
        {
            if (isBase && IsShut(cell)) continue;
            AElement? source = isBase ? cell.BaseElement : cell.CoverElement;
            if (source?.ID != element.ID || !source.IsValidSpread()) continue;
            foreach (var target in (ReadOnlySpan<Coord>)[cell.Coord.Left(), cell.Coord.Right(), cell.Coord.Up(), cell.Coord.Down()])
                if (IsValidSpreadTarget(target, isBase)) ways.Add((source, target));
        }
        // The top row is where everything comes from: only if there is no other way.
        for (var i = ways.Count - 1; i >= 0 && ways.Count > 1; i--) if (ways[i].target.y == Board.MaxCoordInView.y) ways.RemoveAt(i);
        if (ways.Count == 0) return false;
        var way = ways.GetRandom();
        StartRoutine(ProcessSpread(way.source, way.target, element.GetSpreadStage()));
        return true;
    }

    static bool IsShut(BoardCell cell) => cell.CoverElement is { } cover && !cover.IsValidBETouch() && cover.IsValidHold();

    bool IsValidSpreadTarget(Coord coord, bool isBase)
    {
        if (Board.GetCellInView(coord) is not { } cell) return false;
        return isBase ? !IsShut(cell) && cell.BaseElement?.IsPiece() is not false : cell.CoverElement is null;
    }

    IEnumerator<Wait> ProcessSpread(AElement source, Coord target, int stage)
    {
        var (maker, from) = (source.AsActor, source.Coord);
        var id = maker.ID;
        using var closed = new CellLocks();
        closed.Add(Board.GetCell(from), BoardCellLockID.Spread);
        closed.Add(Board.GetCell(target), BoardCellLockID.Spread);
        yield return Wait.NextFrame;

        if (!IsFastMode() && Manager.State == InGameState.Play)
        {
            if (source.View?.GetStageHitAudioName(stage) is { Length: > 0 } sound) World.Sounds.Play(sound);
            yield return Wait.For(ShowSpread(id, from, target));
        }
        if (Manager.State == InGameState.Play)
        {
            AElement? element = ElementIDs.IsBaseElementID(id)
                ? Board.ChangeBaseElement(id, target, stage, new(maker)) : Board.ChangeCoverElement(id, target, stage, new(maker));
            if (element is ABaseElement) Board.ValidateFalling(target.x);
            element?.SetCannotPowerUpHitFrame();
        }
        closed.Dispose();
        Board.InvalidatePieceForm(target);
        Board.InvalidatePieceFormNear(target);
    }

    IEnumerator<Wait> ShowSpread(int id, Coord from, Coord target)
    {
        if (Manager.ShowEffect($"ElementSpreadAnim/{id}", Board.GetWorldPos(from))?.Get<ElementSpreadAnim>() is not { } animation) yield break;
        yield return Wait.For(animation.Play(target - from));
        Manager.ReturnEffect(animation.Node);
    }
}
