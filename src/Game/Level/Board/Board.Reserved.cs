namespace Fernwick;

/// Queues of elements that drop into a column before any random ones, and the board's part of a snapshot.
public sealed partial class Board
{
    Dictionary<Coord, List<ReservedSpawnData>> _reservedSpawnInfoListDic = [];

    public void SetReservedSpawnInfoListDic(Dictionary<Coord, List<ReservedSpawnData>> queues) => _reservedSpawnInfoListDic = queues;
    public Dictionary<Coord, List<ReservedSpawnData>> ReservedSpawns => _reservedSpawnInfoListDic;

    public ReservedSpawnData? PopReservedSpawnInfo(Coord spawnStartCoord)
    {
        if (!_reservedSpawnInfoListDic.TryGetValue(spawnStartCoord, out var queue) || queue.Count == 0) return null;
        var next = queue[0];
        queue.RemoveAt(0);
        return next;
    }

    /// Puts the element back to the front of its queue.
    public void ReAddReservedSpawnInfo(ReservedSpawnData data)
    {
        if (_reservedSpawnInfoListDic.TryGetValue(data.spawnStartCoord, out var queue)) queue.Insert(0, data);
    }

    public SS_Board GetSnapshot()
    {
        var snapshot = new SS_Board { nextElementUID = _nextElementUID };
        foreach (var (coord, queue) in _reservedSpawnInfoListDic)
            snapshot.reservedSpawnInfoDataList.Add(new() { coord = coord, reservedSpawnDataList = [.. queue] });
        return snapshot;
    }

    /// Restores the queues and the UID counter. The elements are created by `InGameLogic.SetInfo`.
    public void SetInfo(SS_Board snapshot)
    {
        _nextElementUID = snapshot.nextElementUID;
        _reservedSpawnInfoListDic = snapshot.reservedSpawnInfoDataList.ToDictionary(
            static info => info.coord, static info => new List<ReservedSpawnData>(info.reservedSpawnDataList));
    }
}
