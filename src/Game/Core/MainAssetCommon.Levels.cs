namespace Fernwick;

/// Players count levels in the order of their release. The file that a level lies in has a group and a number of its own.
public static partial class MainAssetCommon
{
    public static int GetFileLevelGroupIDWithReleaseCheck(int levelGroup, int level, bool printError) => FindReleaseLevel(levelGroup, level, printError)?.fileGroup ?? levelGroup;
    public static int GetFileLevelWithReleaseCheck(int levelGroup, int level, bool printError) => FindReleaseLevel(levelGroup, level, printError)?.fileLevel ?? level;

    /// None where the player's levels are the files themselves.
    static ReleaseLevelData? FindReleaseLevel(int levelGroup, int level, bool printError)
    {
        if (Global.UserInfo is not { isOnReleaseLevel: true }) return null;
        var row = DataManager.I.GetReleaseLevelData(levelGroup, level);
        if (row is null && printError) Log.Error("Level", $"Not found ReleaseLevelData. Group : {levelGroup}, Level : {level}");
        return row;
    }

    /// The row of an application's version. Early versions began with a 0 instead of the major number of the release.
    public static VersionData? GetReleaseVersionData(string? version)
    {
        if (string.IsNullOrEmpty(version)) return null;
        return DataManager.I.GetVersionData(version[0] == '0' ? $"{ConstDataManager.I.Data.releaseMajorLevel}{version[1..]}" : version);
    }

    /// Whether the level lies behind the last one of its group. No version plays further than its row says.
    public static bool IsOverAllLevel(int levelGroup, int level, bool isReleaseLevel)
    {
        var rows = DataManager.I.GetDatas<ReleaseLevelData>(DataManager.Key.ReleaseLevelData);
        if (!isReleaseLevel) return !Array.Exists(rows, row => row.fileGroup == levelGroup && row.fileLevel >= level);
        return GetReleaseVersionData(Common.ApplicationVersion)?.maxLevel < level || !Array.Exists(rows, row => row.releaseGroup == levelGroup && row.releaseLevel >= level);
    }

    /// A streak counts from the level on that opens it, and only as far as it brings more.
    public static int GetWinStreakCountForData(int winStreakCount, int releaseLevel)
    {
        var most = DataManager.I.GetSortedWinStreakDataList().LastOrDefault()?.streak ?? 0;
        return Math.Clamp(Math.Min(winStreakCount, releaseLevel - DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak)), 0, most);
    }
}
