namespace Fernwick;

/// What an event can tell of the player and the level in play.
public enum AnalyticsColumnType
{
    None = 0, TryDifficultyID = 1, ReleaseLevelID = 2, ReleaseGroupID = 3, TryCount = 4, FailType = 5, ConsumCountContinue = 6, TryResult = 7, LevelCategoryRound = 8,
    CategoryStageID = 9, CategoryLevelID = 10, Segment = 11, BalanceLivesInBox = 12, BalanceStar = 13, DeviceUniqueIdentifier = 14, AccountID = 15, LogTimeStamp = 16,
    PlayerType = 17, AppVersion = 18, IngameBooster1 = 19, IngameBooster2 = 20, IngameBooster3 = 21, IngameBooster4 = 22, PrePlayBooster1 = 23, PrePlayBooster2 = 24,
    PrePlayBooster3 = 25, BalanceLives = 26, BalanceCoin = 27, WinningStreak = 28, LevelCategory = 29, BalanceEnergy = 30,
}

/// Which event tells what, in this order.
public sealed class FirebaseAnalyticsScriptableV2
{
    public List<AnalyticsEventV2> analyticsEventList = [];

    public sealed class AnalyticsEventV2
    {
        public AnalyticsColumnType columnType;
        public List<string> eventNameList = [];
    }
}

public sealed partial class FirebaseManager
{
    public void LogLevelStart(InGameStartInfo info) => LogDefaultEvent("level_start", info.levelCategoryID, parameters: new FirebaseAnalyticsParam("level_name", GetLevelName(info)));

    public void LogLevelEnd(InGameStartInfo info, ResultID resultID, InGameFailType failType) =>
        LogDefaultEvent("level_end", info.levelCategoryID, failType, resultID, [new("level_name", GetLevelName(info)), new("success", resultID == ResultID.Clear ? 1 : 0)]);

    /// As the player counts the levels of that course.
    static int GetLevelName(InGameStartInfo info) => info.levelCategoryID switch
    {
        Common.LEVELCATEGORYID_ALLSTARARENA => info.allStarArenaRound,
        Common.LEVELCATEGORYID_GRANDCARNIVAL => DataManager.I.GetPlaceInCourse(info.levelCategoryID, info.categoryStage, info.categoryLevel),
        _ => info.releaseLevel,
    };

    /// Outside of a level, or without a player, there are zeros.
    static IEnumerable<FirebaseAnalyticsParam> GetDefaultParameters(string eventName, int levelCategoryID, InGameFailType failType, ResultID tryResult)
    {
        var (player, level, start) = (Global.ServerUserInfo, InGameManager.I, InGameManager.I?.StartInfo);
        foreach (var row in Asset.Get<FirebaseAnalyticsScriptableV2>("Misc/FirebaseAnalyticsScriptableV2").analyticsEventList)
            if (row.eventNameList.Contains(eventName) && Make(row.columnType) is { } parameter) yield return parameter;

        FirebaseAnalyticsParam? Make(AnalyticsColumnType column) => column switch
        {
            AnalyticsColumnType.ReleaseLevelID => new("releaseLevelID", start?.releaseLevel ?? 0),
            AnalyticsColumnType.ReleaseGroupID => new("releaseGroupID", start?.releaseLevelGroupID ?? 0),
            AnalyticsColumnType.TryCount => new("tryCount", player is null ? 0 : player.GetLoseStreakCount(levelCategoryID) + 1),
            AnalyticsColumnType.FailType => new("failType", $"{failType}"),
            AnalyticsColumnType.ConsumCountContinue => new("consumeCount_continue", level?.GoalManager.ContinueCount ?? 0),
            AnalyticsColumnType.TryResult => new("tryResult", $"{tryResult}"),
            AnalyticsColumnType.LevelCategoryRound => new("levelCategoryRound", start?.levelCategoryUID ?? 0),
            AnalyticsColumnType.CategoryStageID => new("categoryStageID", start?.categoryStage ?? 0),
            AnalyticsColumnType.CategoryLevelID => new("categoryLevelID", start?.LevelOfCategory ?? 0),
            AnalyticsColumnType.Segment => new("segment", ABTestManager.I?.DataSet ?? ""),
            AnalyticsColumnType.BalanceLivesInBox => new("balance_livesInbox", player?.SurplusHeartInfoList.Count ?? 0),
            AnalyticsColumnType.BalanceStar => new("balance_star", player?.Star ?? 0),
            AnalyticsColumnType.DeviceUniqueIdentifier => new("deviceUniqueIdentifier", PlatformData.GetDeviceUniqueIdentifier()),
            AnalyticsColumnType.AccountID => new("accountID", player?.UserUID ?? ""),
            AnalyticsColumnType.LogTimeStamp => new("log_timestamp", Common.GetLogTimestamp(GameTimeManager.UtcNow)),
            AnalyticsColumnType.PlayerType => new("playerType", $"{PlayerType.User}"),
            AnalyticsColumnType.AppVersion => new("version", Common.ApplicationVersion),
            AnalyticsColumnType.IngameBooster1 => new("balance_ingameBooster1", player?.GetBoosterCount(1) ?? 0),
            AnalyticsColumnType.IngameBooster2 => new("balance_ingameBooster2", player?.GetBoosterCount(2) ?? 0),
            AnalyticsColumnType.IngameBooster3 => new("balance_ingameBooster3", player?.GetBoosterCount(3) ?? 0),
            AnalyticsColumnType.IngameBooster4 => new("balance_ingameBooster4", player?.GetBoosterCount(4) ?? 0),
            AnalyticsColumnType.PrePlayBooster1 => new("balance_preplayBooster1", player?.GetPrePlayBoosterCount(PrePlayBoosterType.Line) ?? 0),
            AnalyticsColumnType.PrePlayBooster2 => new("balance_preplayBooster2", player?.GetPrePlayBoosterCount(PrePlayBoosterType.Area) ?? 0),
            AnalyticsColumnType.PrePlayBooster3 => new("balance_preplayBooster3", player?.GetPrePlayBoosterCount(PrePlayBoosterType.Color) ?? 0),
            AnalyticsColumnType.BalanceLives => new("balance_lives", MainAssetCommon.GetTimeAppliedHeart(player)),
            AnalyticsColumnType.BalanceCoin => new("balance_coin", player?.GetCoin() ?? 0),
            AnalyticsColumnType.WinningStreak => new("winningStreak", MainAssetCommon.GetCurrWinStreakData(player, levelCategoryID)?.streak ?? 0),
            AnalyticsColumnType.LevelCategory => new("levelCategory", start?.levelCategoryID ?? Common.LEVELCATEGORYID_MAIN),
            AnalyticsColumnType.BalanceEnergy => new("balance_energy", MainAssetCommon.GetTimeAppliedEnergy(player)),
            _ => null,
        };
    }
}
