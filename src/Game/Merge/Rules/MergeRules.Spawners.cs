namespace Fernwick;

/// <summary>Lets spawners make elements for energy, rest from time to time, and grow with merges.</summary>
public sealed partial class MergeRules
{
    /// <summary>Makes the next element of a spawner in the first free cell. Takes energy only if that succeeds.</summary>
    public ProtocolErrorCode Spawn(PlayerRecord record, int spawnerSlotIndex, DateTime now, out MergeBaseElementData? spawned)
    {
        var mergeData = record.mergeData;
        spawned = null;
        if (!host.CanForceSpawn && record.GetEnergy() < SpawnElementConsumeEnergy) return ProtocolErrorCode.NotEnoughEnergy;
        if (mergeData.GetMergeSpawnerUserDataAt(spawnerSlotIndex) is not { } spawner || DataManager.I.GetMergeSpawnerData(spawner.ID) is not { } row)
        {
            Log.Error("Merge", $"spawner user data is null. episode ID:{mergeData.currentEpisodeID}, spawner slot index:{spawnerSlotIndex}");
            return ProtocolErrorCode.Fail;
        }
        if (!host.CanForceSpawn && now.Ticks < spawner.spawnCooltimeEndTicks) return ProtocolErrorCode.EnergyCooltime;
        if (mergeData.mergeBoardData.FindEmptyCellData() is not { } cell) return ProtocolErrorCode.FullMergeBoard;
        if (GetNextSpawnElementID(spawner) is not (not 0 and var elementID)) return ProtocolErrorCode.Fail;

        spawned = MakeElement(mergeData, elementID, cell.coord);
        if (host.CanForceSpawn) return ProtocolErrorCode.Success;
        Refillable.Energy.BeginToWait(record, now);
        record.ConsumeEnergy(SpawnElementConsumeEnergy);
        if (++spawner.spawnCountForCooltime >= row.spawnCountForCooltimeStart)
            (spawner.spawnCountForCooltime, spawner.spawnCooltimeEndTicks) = (0, now.AddSeconds(row.spawnCooltimeSecond).Ticks);
        return ProtocolErrorCode.Success;
    }

    /// <summary>Returns the ID of the next element in the spawner's sequence. After the last element, a new sequence is drawn at random. Returns 0 if
    /// the tables have no sequence for this spawner.</summary>
    static int GetNextSpawnElementID(MergeSpawnerUserData spawner)
    {
        var sequence = DataManager.I.GetMergeSpawnElementData(spawner.ID, spawner.mergeElementDataSubID)?.spawnElementIDArray ?? [];
        spawner.spawnElementIDArrayIndex = Math.Max(spawner.spawnElementIDArrayIndex, 0);
        if (spawner.spawnElementIDArrayIndex >= sequence.Length) sequence = RefreshMergeElementDataSubID(spawner);
        if (sequence.Length == 0)
        {
            Log.Error("Merge", $"Spawner {spawner.ID} has nothing to bring.");
            return 0;
        }
        var elementID = sequence[spawner.spawnElementIDArrayIndex];
        Log.Debug("Merge", $"[Merge][Spawner] GetNextSpawnElementID MergeSpawnElementData ID: {spawner.ID}, subID: {spawner.mergeElementDataSubID}, "
            + $"spawnElementIDArrayIndex: {spawner.spawnElementIDArrayIndex}, spawnElementID: {elementID}");
        spawner.spawnElementIDArrayIndex++;
        return elementID;
    }

    static int[] RefreshMergeElementDataSubID(MergeSpawnerUserData spawner)
    {
        var rows = DataManager.I.GetMergeSpawnElementDataList(spawner.ID);
        var row = rows.Count == 0 ? null : rows.GetRandom();
        (spawner.mergeElementDataSubID, spawner.spawnElementIDArrayIndex) = (row?.subID ?? 0, 0);
        Log.Debug("Merge", $"[Merge][Spawner] RefreshMergeElementDataSubID MergeSpawnElementData ID: {spawner.ID}, "
            + $"subID: {spawner.mergeElementDataSubID}");
        return row?.spawnElementIDArray ?? [];
    }

    /// <summary>Gives the experience of a merge to the first spawner whose table row lists the group of the merged things, unless the spawner has
    /// reached its last stage in this episode.</summary>
    void DoAction_SpawnerGetExp(List<AAction> actions, MergeData mergeData, MergeElementData merged)
    {
        var slot = mergeData.spawnerUserDataList.FindIndex(spawner =>
            DataManager.I.GetMergeSpawnerData(spawner.ID)?.elementGroupIDArray.Contains(merged.GetElementGroupID()) ?? false);
        if (slot < 0) return;
        var spawner = mergeData.spawnerUserDataList[slot];
        if (Tables.IsFullyGrown(mergeData, spawner)) return;

        var learn = new Action_SpawnerGetExp { spawnerSlotIndex = slot };
        actions.Add(learn);
        spawner.curExp += merged.mergeExp;
        var row = DataManager.I.GetMergeSpawnerData(spawner.ID);
        while (row is { NextSpawnerID_Cooked: not 0, demandExp: > 0 } && spawner.curExp >= row.demandExp)
        {
            spawner.curExp -= row.demandExp;
            learn.newSpawnerID = spawner.ID = row.NextSpawnerID_Cooked;
            ResetMergeSpawnerCooltimeAt(mergeData, slot);
            RefreshMergeElementDataSubID(spawner);
            mergeData.mergeCollectionData.AddUnlockedSpawnerID(spawner.ID);
            row = DataManager.I.GetMergeSpawnerData(spawner.ID);
        }
    }
}
