namespace Fernwick;

/// <summary>Parameters of analytics events about the player and the level in play.</summary>
public enum AnalyticsColumnType
{
    None = 0, TryDifficultyID = 1, ReleaseLevelID = 2, ReleaseGroupID = 3, TryCount = 4, FailType = 5, ConsumeCountContinue = 6, TryResult = 7,
    LevelCategoryRound = 8, CategoryStageID = 9, CategoryLevelID = 10, Segment = 11, BalanceLivesInBox = 12, BalanceStar = 13,
    DeviceUniqueIdentifier = 14, AccountID = 15, LogTimeStamp = 16, PlayerType = 17, AppVersion = 18, IngameBooster1 = 19,
    IngameBooster2 = 20, IngameBooster3 = 21, IngameBooster4 = 22, PrePlayBooster1 = 23, PrePlayBooster2 = 24,
    PrePlayBooster3 = 25, BalanceLives = 26, BalanceCoin = 27, WinningStreak = 28, LevelCategory = 29, BalanceEnergy = 30,
}

/// <summary>The parameters of each analytics event, in this order.</summary>
public sealed class AnalyticsEvents
{
    public List<AnalyticsEventV2> analyticsEventList = [];

    public sealed class AnalyticsEventV2
    {
        public AnalyticsColumnType columnType;
        public List<string> eventNameList = [];
    }
}

public sealed partial class Analytics
{
    public void LogLevelStart(InGameStartInfo info)
    {
        var asItStands = new LevelEnd(info, ResultID.None, InGameFailType.None);
        LogEvent("level_start", [("level_name", GetLevelName(info)), .. GetDefaultParameters("level_start", asItStands, Global.Player)]);
    }

    public void LogLevelEnd(LevelEnd end)
    {
        var isClear = end.ResultID == ResultID.Clear;
        LogEvent("level_end", [("level_name", GetLevelName(end.StartInfo)), ("success", isClear ? 1 : 0),
            .. GetDefaultParameters("level_end", end, Global.Player)]);
    }

    /// <summary>Returns the number of the level as the player sees it.</summary>
    static int GetLevelName(InGameStartInfo info) => info.levelCategoryID switch
    {
        LevelCategory.AllStarArena => info.allStarArenaRound,
        LevelCategory.GrandCarnival => Global.Player?.GrandCarnivalPlayData?.GetPlace(info.categoryStage, info.categoryLevel) ?? 0,
        _ => info.releaseLevel,
    };

    partial void LogDefaultEvent(PlayerView? player, string eventName, params IEnumerable<(string, object)> parameters) =>
        LogEvent(eventName, [.. parameters, .. GetDefaultParameters(eventName, null, player)]);

    static IEnumerable<(string, object)> GetDefaultParameters(string eventName, LevelEnd? end, PlayerView? player)
    {
        var moment = new Moment(end, end?.StartInfo ?? InGameManager.I?.StartInfo ?? new(), player);
        foreach (var row in Asset.Get<AnalyticsEvents>("Misc/AnalyticsEvents").analyticsEventList)
            if (row.eventNameList.Contains(eventName) && _columns.TryGetValue(row.columnType, out var column))
                yield return (column.Name, column.ValueIn(moment));
    }

    /// <summary>The level in play, or the last one, and the player. Without a player, most parameters are 0.</summary>
    readonly record struct Moment(LevelEnd? End, InGameStartInfo Info, PlayerView? Player);

    static readonly Dictionary<AnalyticsColumnType, (string Name, Func<Moment, object> ValueIn)> _columns = new()
    {
        [AnalyticsColumnType.ReleaseLevelID] = ("releaseLevelID", static now => now.Info.releaseLevel),
        [AnalyticsColumnType.ReleaseGroupID] = ("releaseGroupID", static now => now.Info.releaseLevelGroupID),
        // Use the number from the end of the level: after that, the player's record already counts the next try.
        [AnalyticsColumnType.TryCount] = ("tryCount", static now => now.End is { Play.tryCount: > 0 and var count } ? count
            : now.Player is null ? 0 : now.Player.GetUserPlayData(now.Info.levelCategoryID).loseStreakCount + 1),
        [AnalyticsColumnType.FailType] = ("failType", static now => now.End?.FailType ?? InGameFailType.None),
        [AnalyticsColumnType.ConsumeCountContinue] = ("consumeCount_continue", static _ => InGameManager.I?.GoalManager.ContinueCount ?? 0),
        [AnalyticsColumnType.TryResult] = ("tryResult", static now => now.End?.ResultID ?? ResultID.None),
        [AnalyticsColumnType.LevelCategoryRound] = ("levelCategoryRound", static now => now.Info.levelCategoryUID),
        [AnalyticsColumnType.CategoryStageID] = ("categoryStageID", static now => now.Info.categoryStage),
        [AnalyticsColumnType.CategoryLevelID] = ("categoryLevelID", static now => now.Info.LevelOfCategory),
        [AnalyticsColumnType.WinningStreak] = ("winningStreak",
            static now => WinStreaks.GetCurrWinStreakData(now.Player, now.Info.levelCategoryID)?.streak ?? 0),
        [AnalyticsColumnType.LevelCategory] = ("levelCategory", static now => now.Info.levelCategoryID),
        [AnalyticsColumnType.Segment] = ("segment", static _ => ABTestManager.I?.DataSet ?? ""),
        [AnalyticsColumnType.DeviceUniqueIdentifier] = ("deviceUniqueIdentifier", static _ => PlatformData.GetDeviceUniqueIdentifier()),
        [AnalyticsColumnType.AccountID] = ("accountID", static now => now.Player?.UserUID ?? ""),
        [AnalyticsColumnType.LogTimeStamp] = ("log_timestamp", static _ => Formats.GetLogTimestamp(GameTimeManager.UtcNow)),
        [AnalyticsColumnType.PlayerType] = ("playerType", static _ => PlayerType.User),
        [AnalyticsColumnType.AppVersion] = ("version", static _ => GameBuild.ApplicationVersion),
        [AnalyticsColumnType.BalanceLivesInBox] = ("balance_livesInbox", static now => now.Player?.SurplusLifeDataList.Count ?? 0),
        [AnalyticsColumnType.BalanceStar] = ("balance_star", static now => now.Player?.Star ?? 0),
        [AnalyticsColumnType.BalanceLives] = ("balance_lives", static now => LevelFare.Life.CountNow(now.Player)),
        [AnalyticsColumnType.BalanceCoin] = ("balance_coin", static now => now.Player?.GetCoin() ?? 0),
        [AnalyticsColumnType.BalanceEnergy] = ("balance_energy", static now => Refillable.Energy.CountNow(now.Player)),
        [AnalyticsColumnType.IngameBooster1] = Booster(1), [AnalyticsColumnType.IngameBooster2] = Booster(2),
        [AnalyticsColumnType.IngameBooster3] = Booster(3), [AnalyticsColumnType.IngameBooster4] = Booster(4),
        [AnalyticsColumnType.PrePlayBooster1] = PowerUp(PrePlayBoosterType.Line),
        [AnalyticsColumnType.PrePlayBooster2] = PowerUp(PrePlayBoosterType.Area),
        [AnalyticsColumnType.PrePlayBooster3] = PowerUp(PrePlayBoosterType.Color),
    };

    static (string, Func<Moment, object>) Booster(int id) => ($"balance_ingameBooster{id}", now => now.Player?.GetBoosterCount(id) ?? 0);
    static (string, Func<Moment, object>) PowerUp(PrePlayBoosterType type) =>
        ($"balance_preplayBooster{(int)type}", now => now.Player?.GetPrePlayBoosterCount(type) ?? 0);
}
