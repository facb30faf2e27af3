namespace Fernwick;

/// <summary>Moves a dragged element, swaps or merges it with another one, or gives it to a building site.</summary>
public sealed partial class MergeRules
{
    public List<AAction> DoActions_Drag(PlayerRecord record, Coord touchCoord, Coord releaseCoord, out bool canNotMove)
    {
        var (mergeData, actions) = (record.mergeData, new List<AAction>());
        canNotMove = false;
        if (mergeData.mergeBoardData.GetCellData(releaseCoord) is not { } releaseCell) return actions;
        if (mergeData.GetMergeBaseElementData(touchCoord) is not { } element || RowOf(element) is not { } row) return actions;
        canNotMove = !row.canMove || mergeData.GetMergeCoverElementData(touchCoord) is not null;
        var other = mergeData.GetMergeBaseElementData(releaseCoord);
        if (canNotMove || other == element) return actions;

        var isFree = releaseCell.coverElementUID == 0;
        if (other is null)
        {
            if (isFree) DoAction_Move(actions, mergeData, element, releaseCoord);
        }
        else if (isFree && other.Wants(element.ID)) Feed(actions, record, element, other);
        // If a building site wants such a thing, don't merge it: give it to the site, as after a tap.
        else if (CanBePair(mergeData, element, other) && FindGoalFor(mergeData, element.ID) is { } site) Feed(actions, record, element, site);
        else if (CanBePair(mergeData, element, other) && CanMerge(mergeData, row))
        {
            DoAction_Merge(actions, mergeData, element, row, other);
            RemoveElementData(mergeData, element);
            DoAction_GeneratePuzzlePiece(actions, record, element, row);
            if (row.HasGenerateElement) DoAction_Generate(actions, mergeData, element, row, true);
        }
        else if (isFree && RowOf(other) is { canMove: true }) DoAction_Swap(actions, mergeData, element, other);
        return actions;
    }

    static void DoAction_Move(List<AAction> actions, MergeData mergeData, MergeBaseElementData element, Coord coord)
    {
        actions.Add(new Action_Move { fromCoord = element.coord, toCoord = coord });
        PutOnBoard(mergeData, element, coord);
    }

    static void DoAction_Swap(List<AAction> actions, MergeData mergeData, MergeBaseElementData element, MergeBaseElementData other)
    {
        actions.Add(new Action_Swap { touchCoord = element.coord, releaseCoord = other.coord });
        RemoveElementData(mergeData, element);
        RemoveElementData(mergeData, other);
        (element.coord, other.coord) = (other.coord, element.coord);
        SetElementData(mergeData, element);
        SetElementData(mergeData, other);
    }
}
