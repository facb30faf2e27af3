namespace Fernwick;

/// Elements that are to drop in from a certain column as soon as there is room, and what a snapshot keeps of the board.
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

    /// It is the next one again.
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

    /// The elements are created anew by the logic.
    public void SetInfo(SS_Board snapshot)
    {
        _nextElementUID = snapshot.nextElementUID;
        _reservedSpawnInfoListDic = snapshot.reservedSpawnInfoDataList.ToDictionary(
            static info => info.coord, static info => new List<ReservedSpawnData>(info.reservedSpawnDataList));
    }
}
