namespace Fernwick;

/// <summary>The state of a whole level, taken while the board is at rest.</summary>
public sealed class InGameSnapshot
{
    public SS_InGameBoosterManager boosterManager = new();
    public SS_Goal goal = new();
    public SS_Board board = new();
    public SS_Logic logic = new();
    public SS_Skill skill = new();
    public List<ASS_Element> baseElementList = [];
    public List<ASS_Element> coverElementList = [];
}

public sealed class SS_Logic
{
    public uint moveUID;
    public List<SpawnInfo> spawnPieceIDList = [];
    public bool lockedFirstSpawn;
    public bool enabledFall;
    public uint lastSpreadMoveUID;
    public int remainAlphabetSpawnCount;
    public List<int> groupSpawnRemainCountList = [];
    public List<LevelDifficulty.MoveProgressStatusUnit> moveProgressStatusUnitList = [];
    public int tryDifficultyID;
    public int easyDifficultyMoveCount;
    public List<PrePlayBoosterInfo> remainPrePlayBoosterInfoList = [];
    public List<PrePlayBoosterInfo> remainWinStreakPrePlayBoosterInfoList = [];
}
