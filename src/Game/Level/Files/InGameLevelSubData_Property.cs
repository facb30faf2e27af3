namespace Fernwick;

/// <summary>The elements that may spawn in a level, and how often they do.</summary>
public sealed class InGameLevelSubData_Property
{
    /// <summary>Entries of all elements that may spawn. The pieces among them, in this order, are the colours of the level.</summary>
    public List<BaseElementSpawnData>? baseElementSpawnDataList;

    public sealed class BaseElementSpawnData
    {
        public int ID;
        public int stage = 1;

        /// <summary>Weight of the entry in the draw among all entries that are due.
        /// For pieces, only used if the difficulty tables have no weight.</summary>
        public int chance;

        /// <summary>The entry is due every time that this number of moves has passed; 0 if it is due only before the first move.</summary>
        public int interval = 1;

        public SpawnMinMaxOnScreenType minMaxOnScreenType = SpawnMinMaxOnScreenType.RootOnly;

        // Limits for the number of elements on the board. The first entry of a group sets the limits for the whole group.
        public int minOnScreen;
        public int maxOnScreen;
        public bool limitByGoal;

        /// <summary>Entries with the same number spawn as one group; 0 for none.</summary>
        public int groupID;

        /// <summary>Columns in which the element never spawns.</summary>
        public List<int>? offXList;

        public bool CanSpawn(int x) => offXList is null || !offXList.Contains(x);

        public BaseElementSpawnData Clone()
        {
            var clone = (BaseElementSpawnData)MemberwiseClone();
            clone.offXList = offXList is null ? null : [.. offXList];
            return clone;
        }
    }

    public BaseElementSpawnData? GetBaseElementSpawnData(int ID) => baseElementSpawnDataList?.Find(row => row.ID == ID);
    public int IndexOfBaseElementSpawnData(int ID) =>
        baseElementSpawnDataList?.FindIndex(row => row.ID == ID) ?? Numbers.InvalidIndex;
    public bool ContainsElement(int elementID) => GetBaseElementSpawnData(elementID) is not null;
    public void AddBaseElementSpawnData(BaseElementSpawnData row) => (baseElementSpawnDataList ??= []).Add(row);
    public int GetPieceColorCount() => baseElementSpawnDataList?.Count(row => ElementIDs.IsPieceID(row.ID)) ?? 0;

    public InGameLevelSubData_Property Clone() =>
        new() { baseElementSpawnDataList = baseElementSpawnDataList?.ConvertAll(static row => row.Clone()) };
}
