namespace Fernwick;

/// What the player has seen, and what has been unlocked. Nothing is in both lists.
public sealed partial class MergeCollectionData
{
    [FireStoreField(1)] public List<int> discoverElementIDList = [];
    [FireStoreField(2)] public List<int> unlockedElementIDList = [];
    [FireStoreField(3)] public List<int> unlockedSpawnerIDList = [];
    [FireStoreField(4)] public List<int> discoverSpawnerIDList = [];

    public MergeCollectionData Clone() => FireStoreExtension.Copy(this);
}
