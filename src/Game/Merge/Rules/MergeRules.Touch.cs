namespace Fernwick;

/// <summary>Gives a tapped element to a building site that wants it, merges it, opens it, or takes its reward.</summary>
public sealed partial class MergeRules
{
    public List<AAction> DoActions_Touch(PlayerRecord record, Coord coord, Coord mergeTargetCoord, out ProtocolErrorCode errorCode,
        out bool hasCoverElement)
    {
        var (mergeData, actions) = (record.mergeData, new List<AAction>());
        (errorCode, hasCoverElement) = (ProtocolErrorCode.Success, mergeData.GetMergeCoverElementData(coord) is not null);
        if (hasCoverElement || mergeData.GetMergeBaseElementData(coord) is not { } element || RowOf(element) is not { } row
            || MergeIDs.IsLandmarkOrSite(element.ID)) return actions;
        if (element.IsWaiting(GameTimeManager.UtcNow.Ticks)) errorCode = ProtocolErrorCode.WaitTimer;
        else if (row is { HasGenerateElement: true, HasChangeElement: true } && mergeData.mergeBoardData.FindEmptyCellData() is null)
            errorCode = ProtocolErrorCode.FullMergeBoard;
        if (errorCode != ProtocolErrorCode.Success) return actions;

        // If `mergeTargetCoord` names a partner, merge the two, provided that enough things are left for the building sites.
        var isSpare = mergeData.GetMergeBaseElementData(mergeTargetCoord) is { } partner && CanBePair(mergeData, element, partner)
            && MergesWithoutWaste(mergeData, element);
        var site = isSpare ? null : FindGoalFor(mergeData, element.ID);
        if (site is not null)
        {
            Feed(actions, record, element, site);
            return actions;
        }
        var isMerged = CanMerge(mergeData, row) && DoAction_Merge(actions, mergeData, element, row, mergeTargetCoord);
        if (isMerged) RemoveElementData(mergeData, element);
        else if (row.HasChangeElement)
        {
            DoAction_Change(actions, mergeData, element, row);
            Use(actions, record, element, row);
        }
        else if (MergeIDs.CanMergeElementID(element.ID) || !Use(actions, record, element, row)) return actions;

        if (isMerged) DoAction_GeneratePuzzlePiece(actions, record, element, row);
        if (row.HasGenerateElement) DoAction_Generate(actions, mergeData, element, row, isMerged || row.HasChangeElement);
        return actions;
    }

    // ---- building sites

    /// <summary>Gives the element to the site. A site that has got everything becomes its building.</summary>
    void Feed(List<AAction> actions, PlayerRecord record, MergeBaseElementData element, MergeBaseElementData site)
    {
        var mergeData = record.mergeData;
        var consume = new Action_Consume { touchedCoord = element.coord, goalElementCoord = site.coord, consumedElementID = element.ID,
            isChange = site.SubtractConsumeElementID(element.ID) };
        actions.Add(consume);
        RemoveElementData(mergeData, element);
        if (!consume.isChange) return;

        RemoveElementData(mergeData, site);
        var landmark = MakeElement(mergeData, RowOf(site)!.GetRandomChangeElementID(), site.coord);
        actions.Add(new Action_Change { touchCoord = element.coord, UID = landmark.UID });
        var isReady = Episodes.CheckComplete(mergeData);
        if (isReady) MakeFullPuzzlePieceCount(record);
        PayForBuilding(actions, record, site);
        record.NoteFeat(Feat.Building);
        if (isReady) PayForIsland(actions, record);
    }

    // ---- boxes, rewards and new spawners

    static void DoAction_Change(List<AAction> actions, MergeData mergeData, MergeBaseElementData element, MergeElementData row)
    {
        RemoveElementData(mergeData, element);
        actions.Add(new Action_Change { UID = MakeElement(mergeData, row.GetRandomChangeElementID(), element.coord).UID });
    }

    /// <summary>True if a tap would take or open the element now.</summary>
    public static bool CanBeUsed(MergeData mergeData, uint elementUID) =>
        mergeData.GetMergeBaseElementData(elementUID) is { } element && RowOf(element) is { } row && !MergeIDs.IsLandmarkOrSite(element.ID)
        && !element.IsWaiting(GameTimeManager.UtcNow.Ticks)
        && (row.HasChangeElement && (!row.HasGenerateElement || mergeData.mergeBoardData.FindEmptyCellData() is not null)
            || row.obtainSpawnerID != 0 || row.rewardID != 0 || IsPuzzlePiece(element.ID));

    /// <summary>False for puzzle pieces and rewards: a tap takes them, so they need no cell on the board.</summary>
    public static bool NeedsPlace(int elementID) =>
        !IsPuzzlePiece(elementID) && DataManager.I.GetMergeElementData(elementID) is not { rewardID: > 0 };

    internal static bool UseWithoutPlace(List<AAction> actions, PlayerRecord record, int elementID) => !NeedsPlace(elementID)
        && Use(actions, record, new() { ID = elementID, coord = Coord.none }, DataManager.I.GetMergeElementData(elementID)!);

    /// <summary>Gives the player the content of an element, such as a reward or a spawner, and removes the element.
    /// Returns false if the element contains nothing.</summary>
    static bool Use(List<AAction> actions, PlayerRecord record, MergeBaseElementData element, MergeElementData row)
    {
        var isUsed = row.HasGenerateElement;
        if (IsPuzzlePiece(element.ID) && DoAction_GetPuzzlePiece(actions, record, element)) isUsed = true;
        if (row.obtainSpawnerID != 0)
        {
            DoAction_ObtainSpawner(actions, record.mergeData, element, row);
            isUsed = true;
        }
        if (row.rewardID != 0)
        {
            actions.Add(new Action_Reward { touchCoord = element.coord, rewardID = row.rewardID,
                isSuccess = record.PayReward(row.rewardID) is not null });
            isUsed = true;
        }
        if (isUsed) RemoveElementData(record.mergeData, element);
        return isUsed;
    }

    /// <summary>Adds the spawner that this element contains, unless the player already has one of the same group.</summary>
    static void DoAction_ObtainSpawner(List<AAction> actions, MergeData mergeData, MergeBaseElementData element, MergeElementData row)
    {
        var obtain = new Action_ObtainSpawner { isSuccess = true, touchCoord = element.coord, spawnerSlotIndex = -1 };
        actions.Add(obtain);
        if (mergeData.GetMergeSpawnerIndex(MergeIDs.GetGroupID(row.obtainSpawnerID)) >= 0) return;
        (obtain.spawnerSlotIndex, obtain.spawnerID) = (mergeData.spawnerUserDataList.Count, row.obtainSpawnerID);
        mergeData.spawnerUserDataList.Add(new() { ID = row.obtainSpawnerID });
        mergeData.mergeCollectionData.AddUnlockedSpawnerID(row.obtainSpawnerID);
    }

    /// <summary>Makes the element that `element` leaves behind: in the nearest free cell if `isBeside` is true, else in the same cell.</summary>
    static void DoAction_Generate(List<AAction> actions, MergeData mergeData, MergeBaseElementData element, MergeElementData row, bool isBeside)
    {
        var coord = (isBeside ? FindEmptyCellNear(mergeData, element.coord) : null)?.coord ?? element.coord;
        if (row.GetRandomGenerateElementID() is not (not 0 and var generatedID)) return;
        MakeElement(mergeData, generatedID, coord);
        actions.Add(new Action_Generate { isDie = true, generatedCoord = coord, touchCoord = element.coord });
    }
}
