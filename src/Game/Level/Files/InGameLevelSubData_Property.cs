namespace Fernwick;

/// Which elements may spawn in a level, and how often.
public sealed class InGameLevelSubData_Property
{
    /// Its pieces, in order, are the colours of the level.
    public List<BaseElementSpawnData>? baseElementSpawnDataList;

    public sealed class BaseElementSpawnData
    {
        public int ID;
        public int stage = 1;

        /// Weight among the rows that are due. Pieces have it only where the tables of difficulties know none for them.
        public int chance;

        /// Due in every n-th move.
        public int interval = 1;

        public SpawnMinMaxOnScreenType minMaxOnScreenType = SpawnMinMaxOnScreenType.RootOnly;

        // The first row of a group sets these for all of it.
        public int minOnScreen;
        public int maxOnScreen;
        public bool limitByGoal;

        /// Rows with the same number above 0 spawn as one.
        public int groupID;

        /// Columns into which it never spawns.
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
        baseElementSpawnDataList?.FindIndex(row => row.ID == ID) ?? Numbers.INVALID_INDEX;
    public bool ContainsElement(int elementID) => GetBaseElementSpawnData(elementID) is not null;
    public void AddBaseElementSpawnData(BaseElementSpawnData row) => (baseElementSpawnDataList ??= []).Add(row);
    public int GetPieceColorCount() => baseElementSpawnDataList?.Count(row => ElementIDs.IsPieceID(row.ID)) ?? 0;

    public InGameLevelSubData_Property Clone() =>
        new() { baseElementSpawnDataList = baseElementSpawnDataList?.ConvertAll(static row => row.Clone()) };
}
