namespace Fernwick;

/// Who has the levels at hand.
public interface ILevelFiles
{
    /// The numbers of a group's files, the smallest first.
    List<int> GetFileLevelList(int fileGroup);

    /// Whether such pieces lie or fall in the level. True for one that nobody knows.
    bool HasPiece(int fileGroup, int fileLevel, int pieceID);

    /// False for a level that nobody knows.
    bool HasGoal(int fileGroup, int fileLevel, int elementID);
}

/// Players count levels in the order of their release. The file that a level lies in has a group and a number of its own.
public static class LevelFiles
{
    public static int GetFileLevelGroupIDWithReleaseCheck(int levelGroup, int level, bool printError) =>
        FindFile(levelGroup, level, printError).levelGroup;
    public static int GetFileLevelWithReleaseCheck(int levelGroup, int level, bool printError) => FindFile(levelGroup, level, printError).levelID;

    /// How often a win there counts on the road, for its difficulty alone.
    public static int GetDifficultyBonusRate(int levelGroup, int level)
    {
        var (fileGroup, fileLevel) = FindFile(levelGroup, level, false);
        return DataManager.I.GetLevelDifficultyBonusRate(LevelCategory.MAIN,
            DataManager.I.GetTryDifficultySequenceData(fileGroup, fileLevel)?.displayDifficultyType ?? DisplayDifficultyType.Normal);
    }

    /// How often a win there counts for the mission; not at all without what that wants.
    public static int GetRateFor(int levelGroup, int level, MissionData mission)
    {
        var (fileGroup, fileLevel) = FindFile(levelGroup, level, false);
        return HasWhatIsWanted(fileGroup, fileLevel, mission) ? GetDifficultyBonusRate(levelGroup, level) : 0;
    }

    /// Whether the element is among the goals of the level.
    public static bool HasGoal(int levelGroup, int level, int elementID)
    {
        var (fileGroup, fileLevel) = FindFile(levelGroup, level, false);
        return World.Current.Find<ILevelFiles>()?.HasGoal(fileGroup, fileLevel, elementID) is true;
    }

    static (int levelGroup, int levelID) FindFile(int levelGroup, int level, bool printError)
    {
        if (Global.Notes is not { isOnReleaseLevel: true }) return (levelGroup, level);
        if (levelGroup == LevelGroup.ELEMENT_TEST) return SpecialLevels.FindElementTestLevel(level, true);
        if (levelGroup == LevelGroup.MODIFIED) return SpecialLevels.FindModifiedLevel(level, true);
        if (DataManager.I.GetReleaseLevelData(levelGroup, level) is { } row) return (row.fileGroup, row.fileLevel);
        if (printError && !IsOverAllLevel(levelGroup, level, true))
            Log.Error("Level", $"Not found ReleaseLevelData. Group : {levelGroup}, Level : {level}");
        return (levelGroup, level);
    }

    /// None until the levels are opened.
    public static List<int> GetFileLevelList(int fileGroup) => World.Current.Find<ILevelFiles>()?.GetFileLevelList(fileGroup) ?? [];

    /// Whether a win there brings the mission further: not without the colour that it wants, nor where it wants a hard level.
    public static bool HasWhatIsWanted(int fileGroup, int fileLevel, MissionData mission)
    {
        if (mission.GetMissionTypeData() is not { } type || World.Current.Find<ILevelFiles>() is not { } files) return true;
        var difficulty = DataManager.I.GetTryDifficultySequenceData(fileGroup, fileLevel)?.displayDifficultyType ?? DisplayDifficultyType.Normal;
        return type.missionType switch
        {
            MissionType.ClearLevelHard => difficulty >= DisplayDifficultyType.Hard,
            MissionType.ClearLevelSuperHard => difficulty >= DisplayDifficultyType.VeryHard,
            _ => type.elementIDs.Length == 0 || Array.Exists(type.elementIDs,
                id => ElementIDs.PieceOf(id) is not (> 0 and var piece) || files.HasPiece(fileGroup, fileLevel, piece)),
        };
    }

    /// Whether the level lies behind the last one of its group. No version plays further than its row says.
    public static bool IsOverAllLevel(int levelGroup, int level, bool isReleaseLevel)
    {
        if (!isReleaseLevel) return GetFileLevelList(levelGroup) is not [.., >= 0 and var last] || level > last;
        if (levelGroup == LevelGroup.ELEMENT_TEST) return level > (ElementTestLevelManager.I?.Count ?? 0);
        if (levelGroup == LevelGroup.MODIFIED)
            return level > (Resources.Current.Load<ModifiedLevelData>(nameof(ModifiedLevelData))?.Count ?? 0);
        if (LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel < level) return true;
        return !Array.Exists(DataManager.I.GetDatas<ReleaseLevelData>(DataManager.Key.ReleaseLevelData),
            row => row.releaseGroup == levelGroup && row.releaseLevel >= level);
    }
}
