namespace Fernwick;

/// Slots for elements that the player has put aside: the UID of each, or 0.
public sealed partial class MergeElementInventoryData
{
    [FireStoreField(1)] public List<uint> mergeElementDataUIDList = [];

    public MergeElementInventoryData Clone() => FireStoreExtension.Copy(this);
}
