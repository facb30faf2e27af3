namespace Fernwick;

/// <summary>Elements and spawners that the player has seen (`discover...`), and others that are only unlocked (`unlocked...`).
/// None is in both lists.</summary>
public sealed class MergeCollectionData
{
    [Field(1)] public List<int> discoverElementIDList = [];
    [Field(2)] public List<int> unlockedElementIDList = [];
    [Field(3)] public List<int> unlockedSpawnerIDList = [];
    [Field(4)] public List<int> discoverSpawnerIDList = [];

    public bool IsDiscoveredElementID(int ID) => discoverElementIDList.Contains(ID);
    public bool IsUnlockedElementID(int ID) => unlockedElementIDList.Contains(ID);
    public bool IsUnlockedSpawnerID(int ID) => unlockedSpawnerIDList.Contains(ID);

    public void AddDiscoverElementID(int ID)
    {
        if (!IsUnlockedElementID(ID)) discoverElementIDList.AddUnique(ID);
    }

    public void AddUnlockedElementID(int ID)
    {
        if (IsUnlockedElementID(ID)) return;
        discoverElementIDList.Remove(ID);
        unlockedElementIDList.Add(ID);
    }

    public void AddUnlockedSpawnerID(int ID)
    {
        if (IsUnlockedSpawnerID(ID)) return;
        discoverSpawnerIDList.Remove(ID);
        unlockedSpawnerIDList.Add(ID);
    }
}
