namespace Fernwick;

/// <summary>A kind of cover on the merge board: fog or a parcel. Authored in content/Merge/ObjectData/Cover.</summary>
public sealed class MergeCoverElementObjectData
{
    /// <summary>Size in cells: x to the upper right, y to the upper left.</summary>
    public Coord size = new(1, 1);

    /// <summary>Further cells of a large cover, as offsets from its own cell.</summary>
    public Coord[] additionalCoordOffsets = [];

    /// <summary>ID of the cover that is left after the first opening, or 0 if the cell is free then.</summary>
    public int changeElementID;
    public MergeBoardCellUnlockByType unlockByType;

    List<Coord>? _coordOffsetList;
    public List<Coord> GetCoordOffsetList() => _coordOffsetList ??= MakeCoordOffsetList();

    List<Coord> MakeCoordOffsetList()
    {
        if (size.x < 1 || size.y < 1) Log.Error("Merge", $"Invalid element size. size: {size}, changeElementID: {changeElementID}");
        var list = new List<Coord>();
        for (var y = 0; y < size.y; y++)
            for (var x = 0; x < size.x; x++) list.Add(new(x, y));
        return [.. list, .. additionalCoordOffsets];
    }

    public static MergeCoverElementObjectData? Find(int id) =>
        Resources.Current.Load<MergeCoverElementObjectData>($"Merge/ObjectData/Cover/mergeCoverElementObjectData_{id}");
}
