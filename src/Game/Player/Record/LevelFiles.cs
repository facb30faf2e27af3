namespace Fernwick;

/// <summary>Answers questions about the files of levels. The room `Level` implements it.</summary>
public interface ILevelFiles
{
    /// <summary>The numbers of a group's files, the smallest first.</summary>
    List<int> GetFileLevelList(int fileGroup);

    /// <summary>Returns whether pieces with this ID lie or fall in the level. True for an unknown level.</summary>
    bool HasPiece(int fileGroup, int fileLevel, int pieceID);

    /// <summary>Returns false for an unknown level.</summary>
    bool HasGoal(int fileGroup, int fileLevel, int elementID);
}

/// <summary>Finds the files of levels. Players count levels in the order of their release; the file has a group and a number of its own.</summary>
public static class LevelFiles
{
    public static int GetFileLevelGroupIDWithReleaseCheck(int levelGroup, int level, bool printError) =>
        FindFile(levelGroup, level, printError).levelGroup;
    public static int GetFileLevelWithReleaseCheck(int levelGroup, int level, bool printError) => FindFile(levelGroup, level, printError).levelID;

    /// <summary>Returns how many times a win of this level counts because of its difficulty; 1 for a level that does not exist yet.</summary>
    public static int GetDifficultyBonusRate(int levelGroup, int level)
    {
        var (fileGroup, fileLevel) = FindFile(levelGroup, level, false);
        return DataManager.I.GetTryDifficultySequenceData(fileGroup, fileLevel) is { displayDifficultyType: var type }
            ? DataManager.I.FindDisplayDifficultyData(type)?.rewardRate ?? 1 : 1;
    }

    /// <summary>Returns how many times a win of this level counts for the mission, or 0 if the level lacks what the mission asks for.</summary>
    public static int GetRateFor(int levelGroup, int level, MissionData mission)
    {
        var (fileGroup, fileLevel) = FindFile(levelGroup, level, false);
        return HasWhatIsWanted(fileGroup, fileLevel, mission) ? GetDifficultyBonusRate(levelGroup, level) : 0;
    }

    /// <summary>Returns whether the element is among the goals of the level.</summary>
    public static bool HasGoal(int levelGroup, int level, int elementID)
    {
        var (fileGroup, fileLevel) = FindFile(levelGroup, level, false);
        return World.Current.Find<ILevelFiles>()?.HasGoal(fileGroup, fileLevel, elementID) is true;
    }

    static (int levelGroup, int levelID) FindFile(int levelGroup, int level, bool printError)
    {
        if (Global.Notes is not { isOnReleaseLevel: true }) return (levelGroup, level);
        // Only developers play these groups, so a missing level is always logged.
        if (levelGroup == LevelGroup.ElementTest) return SpecialLevels.FindElementTestLevel(level, true);
        if (levelGroup == LevelGroup.Modified) return SpecialLevels.FindModifiedLevel(level, true);
        if (DataManager.I.GetReleaseLevelData(levelGroup, level) is { } row) return (row.fileGroup, row.fileLevel);
        if (printError && !IsOverAllLevel(levelGroup, level, true))
            Log.Error("Level", $"Not found ReleaseLevelData. Group : {levelGroup}, Level : {level}");
        return (levelGroup, level);
    }

    /// <summary>Returns an empty list until the levels are loaded.</summary>
    public static List<int> GetFileLevelList(int fileGroup) => World.Current.Find<ILevelFiles>()?.GetFileLevelList(fileGroup) ?? [];

    /// <summary>Returns whether a win of this level helps with the mission.
    /// It doesn't if the level lacks the mission's colour, or is too easy for the mission.</summary>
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

    /// <summary>Returns whether the level comes after the last one of its group, or of this version of the game.</summary>
    public static bool IsOverAllLevel(int levelGroup, int level, bool isReleaseLevel)
    {
        if (!isReleaseLevel) return GetFileLevelList(levelGroup) is not [.., >= 0 and var last] || level > last;
        if (levelGroup == LevelGroup.ElementTest) return level > (ElementTestLevelManager.I?.Count ?? 0);
        if (levelGroup == LevelGroup.Modified)
            return level > (Resources.Current.Load<ModifiedLevelData>(nameof(ModifiedLevelData))?.Count ?? 0);
        if (LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel < level) return true;
        return !Array.Exists(DataManager.I.GetDatas<ReleaseLevelData>(),
            row => row.releaseGroup == levelGroup && row.releaseLevel >= level);
    }
}
