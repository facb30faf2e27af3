namespace Fernwick;

/// <summary>Spawn entries with common limits for all their elements. The first entry sets these limits.</summary>
public sealed class GroupSpawnInfo(SpawnInfo leaderSpawnInfo)
{
    public readonly SpawnInfo leaderSpawnInfo = leaderSpawnInfo;
    public readonly List<SpawnInfo> spawnInfoList = [];
    public readonly List<int> elementIDList = [];

    // Goals of this level. `guaranteedGoalIDList`: goals that the elements bring for sure, without those of type `AllInView`. `possibleGoalIDList`:
    // all goals that they may bring.
    public readonly List<int> guaranteedGoalIDList = [];
    public readonly List<int> possibleGoalIDList = [];

    /// <summary>All goals that the elements bring for sure, whether or not the level has them.</summary>
    public readonly List<int> guaranteedGoalIDListOrigin = [];

    /// <summary>Number of elements that may still spawn.</summary>
    public int remainCount = int.MaxValue;

    // `broughtInMove`: number of elements that have spawned in the move `lastMoveUID` to reach the minimum on the board.
    public uint lastMoveUID;
    public int broughtInMove;

    public bool CanSpawn(int x)
    {
        foreach (var info in spawnInfoList) if (info.CanSpawn(x)) return true;
        return false;
    }
}
