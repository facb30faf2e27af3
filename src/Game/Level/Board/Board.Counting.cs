namespace Fernwick;

/// <summary>Counts elements by their cells: an element that covers four cells counts four.</summary>
public sealed partial class Board
{
    readonly List<int> _reservedElementIDs = [];

    // `_reservedElementIDs`: elements that are on their way to the board. `GetElementCount` counts them, too.

    public int GetReservedElementIDCount() => _reservedElementIDs.Count;
    public void AddReservedElementID(int elementID) => _reservedElementIDs.Add(elementID);
    public void RemoveReservedElementID(int elementID) => _reservedElementIDs.Remove(elementID);

    public int GetElementCount(int elementID)
    {
        var count = 0;
        foreach (var cell in Cells) if (cell.BaseElement?.ID == elementID || cell.CoverElement?.ID == elementID) count++;
        foreach (var id in _reservedElementIDs) if (id == elementID) count++;
        return count;
    }

    public int GetElementCount(List<int> elementIDs)
    {
        var count = 0;
        foreach (var cell in Cells) if (Contains(cell.BaseElement) || Contains(cell.CoverElement)) count++;
        foreach (var id in _reservedElementIDs) if (elementIDs.Contains(id)) count++;
        return count;

        bool Contains(AElement? element) => element is not null && elementIDs.Contains(element.ID);
    }

    /// <summary>Returns the number of these goals that the elements on the board will certainly bring.</summary>
    public int GetGuaranteedElementCountForGoal(List<int>? goalIDs)
    {
        if (goalIDs is not { Count: > 0 }) return 0;
        var count = 0;
        foreach (var cell in Cells)
        {
            Add(cell.BaseElement);
            Add(cell.CoverElement);
            if (cell.CoverElement?.GetCover2Element(cell.Coord) is { } second) Add(ElementResManager.GetElementResource(second.elementID));
        }
        foreach (var id in _reservedElementIDs) Add(ElementResManager.GetElementResource(id));
        return count;

        void Add(AElement? element)
        {
            if (element is null) return;
            foreach (var goal in element.offspringData.guaranteedGoals) if (goalIDs.Contains(goal)) count++;
        }
    }

    public int GetOffspringCountForGoal(List<int>? goalIDs)
    {
        if (goalIDs is not { Count: > 0 }) return 0;
        var count = 0;
        foreach (var cell in Cells)
        {
            if (IsGoal(cell.BaseElement)) count++;
            if (IsGoal(cell.CoverElement)) count++;
        }
        return count;

        bool IsGoal(AElement? element) => element is not null && (goalIDs.Contains(element.ID) || goalIDs.Contains(element.GroupGoalID));
    }

    public int GetPieceCount()
    {
        var count = 0;
        foreach (var cell in CellsInView) if (cell.BaseElement is { } element && ElementIDs.IsPieceID(element.ID)) count++;
        return count;
    }
}
