namespace Fernwick;

/// Something that may spawn in the running level. After each move the colours of the pieces change places between their entries.
public sealed class SpawnInfo
{
    public int ID;
    public int stage;
    public bool isPiece;

    // Weights: on the first board, in the first moves, and later.
    public int initRate;
    public int earlySpawnChance;
    public int spawnChance;

    /// Due in every n-th move.
    public int interval;

    // What may be on the board at once, and what counts.
    public SpawnMinMaxOnScreenType minMaxOnScreenType;
    public int minOnScreen;
    public int maxOnScreen;
    public bool limitByGoal;

    public int groupID;
    public int groupGoalID;
    public List<int>? offXList;

    // The goals of this level that it brings for sure, and those that it may bring.
    public List<int> guaranteedGoalIDListExceptAllInView = [];
    public List<int> possibleGoalIDListExceptAllInView = [];

    public bool CanSpawn(int x) => offXList is null || !offXList.Contains(x);
    public int GetSpawnChance(bool useEarlySpawnChance) => useEarlySpawnChance ? earlySpawnChance : spawnChance;

    /// What changes places with other pieces. Weights and goals stay where they are.
    public readonly record struct Kind(int ID, SpawnMinMaxOnScreenType MinMaxOnScreenType, int MinOnScreen, int MaxOnScreen, List<int>? OffXList);

    public Kind Piece
    {
        get => new(ID, minMaxOnScreenType, minOnScreen, maxOnScreen, offXList);
        set => (ID, minMaxOnScreenType, minOnScreen, maxOnScreen, offXList) = value;
    }

    /// Shares the lists.
    public SpawnInfo SoftClone() => (SpawnInfo)MemberwiseClone();
}

/// Entries that spawn as one: the first of them leads, and sets the limits for all.
public sealed class GroupSpawnInfo(InGameLevelSubData_Property.BaseElementSpawnData leaderData, SpawnInfo leaderSpawnInfo)
{
    public readonly int groupID = leaderData.groupID;
    public readonly InGameLevelSubData_Property.BaseElementSpawnData leaderData = leaderData;
    public readonly SpawnInfo leaderSpawnInfo = leaderSpawnInfo;
    public readonly List<SpawnInfo> spawnInfoList = [];
    public readonly List<int> elementIDList = [];

    // Goals of this level.
    public readonly List<int> guaranteedGoalIDList = [];
    public readonly List<int> possibleGoalIDList = [];

    /// All goals that the elements bring for sure, whether or not the level has them.
    public readonly List<int> guaranteedGoalIDListOrigin = [];

    /// How many more may spawn.
    public int remainCount = int.MaxValue;

    // How many have come to keep the least number on the board, in the last move that needed it.
    public uint lastMoveUID;
    public int broughtInMove;

    public bool CanSpawn(int x)
    {
        foreach (var info in spawnInfoList) if (info.CanSpawn(x)) return true;
        return false;
    }
}

/// Who holds spawning back.
public enum SpawnLockID { None = 0, FirstLock = 1, BEDA_PowerUp_Color = 2, AI = 3, Generate = 4 }
