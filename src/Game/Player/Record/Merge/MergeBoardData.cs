namespace Fernwick;

/// The cells of the merge board.
public sealed partial class MergeBoardData
{
    [FireStoreField(1)] public List<MergeBoardCellData?>? mergeBoardCellDataList;

    public MergeBoardData Clone() => FireStoreExtension.Copy(this);
}

/// Which element covers a cell, and which lid lies on it: 0 is none. A large element stands in all of its cells.
public sealed class MergeBoardCellData
{
    [FireStoreField(1)] public Coord coord;
    [FireStoreField(2)] public uint elementUID;
    [FireStoreField(3)] public uint coverElementUID;

    public MergeBoardCellData Clone() => (MergeBoardCellData)MemberwiseClone();
}
