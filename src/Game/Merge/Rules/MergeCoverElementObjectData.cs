namespace Fernwick;

/// What a lid on the merge board does, authored in content/Merge/ObjectData/Cover.
public sealed class MergeCoverElementObjectData
{
    /// Cells that it covers beside its own, as steps from there.
    public Coord[] additionalCoordOffsets = [];

    /// The lid below it; 0 when the cell is free then.
    public int changeElementID;
    public MergeBoardCellUnlockByType unlockByType;

    List<Coord>? _coordOffsetList;
    public List<Coord> GetCoordOffsetList() => _coordOffsetList ??= [Coord.zero, .. additionalCoordOffsets];

    public static MergeCoverElementObjectData? Find(int id) =>
        Resources.Current.Load<MergeCoverElementObjectData>($"Merge/ObjectData/Cover/mergeCoverElementObjectData_{id}");
}
