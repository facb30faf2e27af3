namespace Fernwick;

/// What a lid on the merge board does, authored in content/Merge/ObjectData/Cover.
public sealed class MergeCoverElementObjectData
{
    /// The cells that it covers, to the upper right and to the upper left.
    public Coord size = new(1, 1);

    /// Cells beside these, as steps from its own.
    public Coord[] additionalCoordOffsets = [];

    /// The lid below it; 0 when the cell is free then.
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
