namespace Fernwick;

/// <summary>A run through a course of levels beside the main ones. A course is a row of stages, a stage a row of levels.</summary>
public abstract partial class ALevelCategoryPlayData : IRun
{
    const int MostPreviousLevels = 44;

    [Field(0)] public int levelCategoryID;
    [Field(1)] public uint UID;
    [Field(2)] public long startTicks;
    [Field(3)] public List<StageData> stageDataList = [];
    [Field(4)] public int currStage = 1;
    [Field(5)] public int currLevel = 1;
    [Field(6)] public int remainObtainedStar;
    [Field(7)] public List<LastRandomLevelIndexData> lastRandomLevelIndexDataList = [];

    /// <summary>Levels of the last runs, so that new ones can avoid them.</summary>
    [Field(8)] public List<int> previousLevels = [];

    public void IncreaseUID() => UID++;
    (long UID, long Start) IRun.Beginning => (UID, startTicks);

    // ---- the course

    public StageData? GetStageData(int stage) => stageDataList.Find(data => data.stage == stage);
    public StageData? GetCurrStageData() => GetStageData(currStage);
    public LevelData? GetCurrLevelData() => GetCurrStageData()?.GetLevelData(currLevel);
    public int GetLevelCount() => stageDataList.Sum(stage => stage.levelDataList.Count);

    /// <summary>Returns the number of a level within the whole course, from 1 on.</summary>
    public int GetPlace(int stage, int level) =>
        stageDataList.Where(data => data.stage < stage).Sum(static data => data.levelDataList.Count) + level;

    public List<int> GetReleaseLevelList() => [.. stageDataList.SelectMany(stage => stage.levelDataList).Select(level => level.releaseLevel)];
    public bool ContainsReleaseLevel(int releaseLevel) =>
        stageDataList.Exists(stage => stage.levelDataList.Exists(level => level.releaseLevel == releaseLevel));

    /// <summary>Removes all levels, and notes them in `previousLevels`.</summary>
    public void ClearLevels()
    {
        previousLevels = [.. previousLevels.Concat(GetReleaseLevelList()).TakeLast(MostPreviousLevels)];
        (currStage, currLevel) = (1, 1);
        stageDataList.Clear();
    }

    public virtual bool IsFinished() => GetCurrLevelData() is null;

    /// <summary>Returns false at the end of the course. Stage and level are 0 then.</summary>
    public virtual bool GoNextLevel()
    {
        if (GetCurrStageData() is not { } stage) return false;
        currLevel++;
        if (currLevel > stage.levelDataList.Count) (currStage, currLevel) = (currStage + 1, 1);
        if (GetCurrStageData() is not null) return true;
        (currStage, currLevel) = (0, 0);
        return false;
    }

    // ---- positions in the lists of random levels: one for each `targetTryCount`

    public LastRandomLevelIndexData GetLastRandomLevelIndexData(int targetTryCount)
    {
        lastRandomLevelIndexDataList ??= [];
        if (lastRandomLevelIndexDataList.Find(entry => entry.targetTryCount == targetTryCount) is { } data) return data;
        data = new() { targetTryCount = targetTryCount };
        lastRandomLevelIndexDataList.Add(data);
        return data;
    }

    public sealed class StageData
    {
        [Field(0)] public int stage;
        [Field(1)] public List<LevelData> levelDataList = [];

        public LevelData? GetLevelData(int level) => levelDataList.Find(data => data.stageLevel == level);
    }

    public sealed class LevelData
    {
        [Field(0)] public int stageLevel;
        [Field(1)] public int releaseLevel;
        [Field(2)] public int rewardID;
        [Field(3)] public int skillID;
        [Field(4)] public RewardBoxLevel rewardBoxLevel;
    }

    public sealed class LastRandomLevelIndexData
    {
        [Field(0)] public int targetTryCount;
        [Field(1)] public int index = -1;
        [Field(2)] public int lastRandomLevelListDataIndex;
    }
}
