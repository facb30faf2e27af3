namespace Fernwick;

/// <summary>Lets elements such as honey spread: after a move that has hit no element of a kind,
/// one element of that kind grows into a neighbouring cell.</summary>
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

    /// <summary>Called once after each move. Returns true if an element spreads.</summary>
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
        var (isBase, stage) = (element is ABaseElement, element.GetSpreadStage());
        var footprint = Board.FootprintOf(element.ID, stage);
        var ways = new List<(AElement source, Coord target)>();
        foreach (var cell in Board.CellsInView)
        {
            if (isBase && IsShut(cell)) continue;
            AElement? source = isBase ? cell.BaseElement : cell.CoverElement;
            if (source?.ID != element.ID || source.Coord != cell.Coord || !source.IsValidSpread()) continue;
            foreach (var step in (ReadOnlySpan<Coord>)[Coord.left, Coord.right, Coord.up, Coord.down])
                if (FindPlaceBeside(source, footprint, step) is var target && CanSpreadTo(target, element.ID, stage)) ways.Add((source, target));
        }
        // Avoid the top row if another place is possible, because all new elements fall through that row.
        for (var i = ways.Count - 1; i >= 0 && ways.Count > 1; i--) if (IsAtTop(ways[i].target)) ways.RemoveAt(i);
        if (ways.Count == 0) return false;
        var way = ways.GetRandom();
        StartRoutine(ProcessSpread(way.source, way.target, stage));
        return true;

        bool IsAtTop(Coord target) => footprint.Exists(offset => target.y + offset.y == Board.MaxCoordInView.y);
    }

    static bool IsShut(BoardCell cell) => cell.CoverElement is { } cover && !cover.IsValidBETouch() && cover.IsValidHold();

    /// <summary>Returns the nearest place in this direction where the new element would not overlap its source.</summary>
    static Coord FindPlaceBeside(AElement source, List<Coord> footprint, Coord step)
    {
        var way = step;
        while (footprint.Exists(offset => source.GetCoordOffsetList().Contains(way + offset))) way += step;
        return source.Coord + way;
    }

    bool CanSpreadTo(Coord target, int id, int stage) =>
        Board.HasRoom(id, stage, target, ElementIDs.IsBaseElementID(id)
            ? static cell => !IsShut(cell) && cell.BaseElement?.IsPiece() is not false : static cell => cell.CoverElement is null);

    IEnumerator<Wait> ProcessSpread(AElement source, Coord target, int stage)
    {
        var (maker, from) = (source.AsActor, source.Coord);
        var id = maker.ID;
        using var closed = new CellLocks();
        closed.Add(Board.GetCell(from), BoardCellLockID.Spread);
        foreach (var offset in Board.FootprintOf(id, stage)) closed.Add(Board.GetCell(target + offset), BoardCellLockID.Spread);
        yield return Wait.NextFrame;

        if (!IsFastMode() && Manager.State == InGameState.Play)
        {
            if (source.View?.GetStageHitAudioName(stage) is { Length: > 0 } sound) World.Sounds.Play(sound);
            yield return Wait.For(ShowSpread(id, from, target));
        }
        if (Manager.State == InGameState.Play && CanSpreadTo(target, id, stage))
        {
            AElement? element = ElementIDs.IsBaseElementID(id)
                ? Board.ChangeBaseElement(id, target, stage, new(maker)) : Board.ChangeCoverElement(id, target, stage, new(maker));
            if (element is ABaseElement)
                foreach (var x in element.GetCoordOffsetList().Select(offset => target.x + offset.x).Distinct()) Board.ValidateFalling(x);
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
