namespace Fernwick;

/// What an event can tell of the player and the level in play.
public enum AnalyticsColumnType
{
    None = 0, ReleaseLevelID = 2, ReleaseGroupID = 3, TryCount = 4, FailType = 5, ConsumCountContinue = 6, TryResult = 7,
    LevelCategoryRound = 8, CategoryStageID = 9, CategoryLevelID = 10, Segment = 11, BalanceLivesInBox = 12, BalanceStar = 13,
    DeviceUniqueIdentifier = 14, AccountID = 15, LogTimeStamp = 16, PlayerType = 17, AppVersion = 18, IngameBooster1 = 19,
    IngameBooster2 = 20, IngameBooster3 = 21, IngameBooster4 = 22, PrePlayBooster1 = 23, PrePlayBooster2 = 24,
    PrePlayBooster3 = 25, BalanceLives = 26, BalanceCoin = 27, WinningStreak = 28, LevelCategory = 29, BalanceEnergy = 30,
}

/// Which event tells what, in this order.
public sealed class AnalyticsEvents
{
    public List<AnalyticsEventV2> analyticsEventList = [];

    public sealed class AnalyticsEventV2
    {
        public AnalyticsColumnType columnType;
        public List<string> eventNameList = [];
    }
}

public sealed partial class CloudLink
{
    public void LogLevelStart(InGameStartInfo info)
    {
        var asItStands = new LevelEnd(info, ResultID.None, InGameFailType.None);
        LogEvent("level_start", [("level_name", GetLevelName(info)), .. GetDefaultParameters("level_start", asItStands)]);
    }

    public void LogLevelEnd(LevelEnd end)
    {
        var isClear = end.ResultID == ResultID.Clear;
        LogEvent("level_end", [("level_name", GetLevelName(end.StartInfo)), ("success", isClear ? 1 : 0), .. GetDefaultParameters("level_end", end)]);
    }

    /// As the player counts the levels of that course.
    static int GetLevelName(InGameStartInfo info) => info.levelCategoryID switch
    {
        LevelCategory.ALLSTARARENA => info.allStarArenaRound,
        LevelCategory.GRANDCARNIVAL => DataManager.I.GetPlaceInCourse(info.levelCategoryID, info.categoryStage, info.categoryLevel),
        _ => info.releaseLevel,
    };

    partial void LogDefaultEvent(string eventName, params IEnumerable<(string, object)> parameters) =>
        LogEvent(eventName, [.. parameters, .. GetDefaultParameters(eventName)]);

    static IEnumerable<(string, object)> GetDefaultParameters(string eventName, LevelEnd? end = null)
    {
        foreach (var row in Asset.Get<AnalyticsEvents>("Misc/AnalyticsEvents").analyticsEventList)
        {
            if (!row.eventNameList.Contains(eventName)) continue;
            if ((DescribeLevel(row.columnType, end) ?? DescribePlayer(row.columnType)) is { } parameter) yield return parameter;
        }
    }

    /// The level in play, or the last one.
    static (string, object)? DescribeLevel(AnalyticsColumnType column, LevelEnd? end)
    {
        var (info, player) = (end?.StartInfo ?? InGameManager.I?.StartInfo ?? new(), Global.Player);
        return column switch
        {
            AnalyticsColumnType.ReleaseLevelID => ("releaseLevelID", info.releaseLevel),
            AnalyticsColumnType.ReleaseGroupID => ("releaseGroupID", info.releaseLevelGroupID),
            // Once a level has ended, the player's record counts the next try.
            AnalyticsColumnType.TryCount => ("tryCount", end is { Play.tryCount: > 0 and var count } ? count
                : player is null ? 0 : player.GetUserPlayData(info.levelCategoryID).loseStreakCount + 1),
            AnalyticsColumnType.FailType => ("failType", end?.FailType ?? InGameFailType.None),
            AnalyticsColumnType.ConsumCountContinue => ("consumeCount_continue", InGameManager.I?.GoalManager.ContinueCount ?? 0),
            AnalyticsColumnType.TryResult => ("tryResult", end?.ResultID ?? ResultID.None),
            AnalyticsColumnType.LevelCategoryRound => ("levelCategoryRound", info.levelCategoryUID),
            AnalyticsColumnType.CategoryStageID => ("categoryStageID", info.categoryStage),
            AnalyticsColumnType.CategoryLevelID => ("categoryLevelID", info.LevelOfCategory),
            AnalyticsColumnType.WinningStreak => ("winningStreak", WinStreaks.GetCurrWinStreakData(player, info.levelCategoryID)?.streak ?? 0),
            AnalyticsColumnType.LevelCategory => ("levelCategory", info.levelCategoryID),
            _ => null,
        };
    }

    /// Without a player there are zeros.
    static (string, object)? DescribePlayer(AnalyticsColumnType column)
    {
        var player = Global.Player;
        return column switch
        {
            AnalyticsColumnType.Segment => ("segment", ABTestManager.I?.DataSet ?? ""),
            AnalyticsColumnType.DeviceUniqueIdentifier => ("deviceUniqueIdentifier", PlatformData.GetDeviceUniqueIdentifier()),
            AnalyticsColumnType.AccountID => ("accountID", player?.UserUID ?? ""),
            AnalyticsColumnType.LogTimeStamp => ("log_timestamp", Formats.GetLogTimestamp(GameTimeManager.UtcNow)),
            AnalyticsColumnType.PlayerType => ("playerType", PlayerType.User),
            AnalyticsColumnType.AppVersion => ("version", GameBuild.ApplicationVersion),
            AnalyticsColumnType.BalanceLivesInBox => ("balance_livesInbox", player?.SurplusLifeDataList.Count ?? 0),
            AnalyticsColumnType.BalanceStar => ("balance_star", player?.Star ?? 0),
            AnalyticsColumnType.BalanceLives => ("balance_lives", LevelFare.Life.CountNow(player)),
            AnalyticsColumnType.BalanceCoin => ("balance_coin", player?.GetCoin() ?? 0),
            AnalyticsColumnType.BalanceEnergy => ("balance_energy", Refillable.Energy.CountNow(player)),
            AnalyticsColumnType.IngameBooster1 => ("balance_ingameBooster1", player?.GetBoosterCount(1) ?? 0),
            AnalyticsColumnType.IngameBooster2 => ("balance_ingameBooster2", player?.GetBoosterCount(2) ?? 0),
            AnalyticsColumnType.IngameBooster3 => ("balance_ingameBooster3", player?.GetBoosterCount(3) ?? 0),
            AnalyticsColumnType.IngameBooster4 => ("balance_ingameBooster4", player?.GetBoosterCount(4) ?? 0),
            AnalyticsColumnType.PrePlayBooster1 => ("balance_preplayBooster1", player?.GetPrePlayBoosterCount(PrePlayBoosterType.Line) ?? 0),
            AnalyticsColumnType.PrePlayBooster2 => ("balance_preplayBooster2", player?.GetPrePlayBoosterCount(PrePlayBoosterType.Area) ?? 0),
            AnalyticsColumnType.PrePlayBooster3 => ("balance_preplayBooster3", player?.GetPrePlayBoosterCount(PrePlayBoosterType.Color) ?? 0),
            _ => null,
        };
    }
}
