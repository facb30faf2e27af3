namespace Fernwick;

/// <summary>Queues of elements that drop into a column before random ones do, and the board's part of a snapshot.</summary>
public sealed partial class Board
{
    /// <summary>Queues of all columns. The key is the lowest hidden cell of the column.</summary>
    public Dictionary<Coord, List<ReservedSpawnData>> ReservedSpawns { get; private set; } = [];
    public void SetReservedSpawnInfoListDic(Dictionary<Coord, List<ReservedSpawnData>> queues) => ReservedSpawns = queues;

    public ReservedSpawnData? PopReservedSpawnInfo(Coord spawnStartCoord)
    {
        if (!ReservedSpawns.TryGetValue(spawnStartCoord, out var queue) || queue.Count == 0) return null;
        var next = queue[0];
        queue.RemoveAt(0);
        return next;
    }

    /// <summary>Puts the element back at the front of its queue.</summary>
    public void ReAddReservedSpawnInfo(ReservedSpawnData data)
    {
        if (ReservedSpawns.TryGetValue(data.spawnStartCoord, out var queue)) queue.Insert(0, data);
    }

    public SS_Board GetSnapshot()
    {
        var snapshot = new SS_Board { nextElementUID = _nextElementUID };
        foreach (var (coord, queue) in ReservedSpawns)
            snapshot.reservedSpawnInfoDataList.Add(new() { coord = coord, reservedSpawnDataList = [.. queue] });
        return snapshot;
    }

    /// <summary>Restores the queues and the UID counter. The elements are created by `InGameLogic.SetInfo`.</summary>
    public void SetInfo(SS_Board snapshot)
    {
        _nextElementUID = snapshot.nextElementUID;
        ReservedSpawns = snapshot.reservedSpawnInfoDataList.ToDictionary(
            static info => info.coord, static info => new List<ReservedSpawnData>(info.reservedSpawnDataList));
    }
}
