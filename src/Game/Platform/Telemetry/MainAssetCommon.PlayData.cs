using System.Globalization;
using System.Runtime.InteropServices;

namespace Fernwick;

/// What each play log tells of the game and the player.
public static partial class MainAssetCommon
{
    /// A folder for each day and kind.
    internal static string MakeLogFolder(PlayerType playerType, DateTime dateTime, string kind)
    {
        var players = playerType switch { PlayerType.User => "user", PlayerType.AutoPlay => "autoPlay", _ => "tester" };
        return string.Create(CultureInfo.InvariantCulture, $"{LogFolder.LOG_DIRECTORY_PREFIX}/database_log_corvid001_schema2.0_{players}/{char.ToLowerInvariant(kind[0])}{kind[1..]}/{dateTime:yyyy-MM-dd}");
    }

    /// The sender adds the event.
    internal static PlayData MakePlayData(LogEventType logEventType, PlayerType playerType)
    {
        var (now, player) = (GameTimeManager.UtcNow, Global.ServerUserInfo);
        return new()
        {
            remotePath = MakeLogFolder(playerType, now, $"{logEventType}"), playerType = $"{playerType}", platform = MakePlatformName(), log_eventName = $"{logEventType}",
            log_date = now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture), log_timestamp = Common.GetLogTimestamp(now),
            accountID = player?.UserUID ?? "", firebase_user_pseudo_id = FirebaseManager.I?.InstallationID ?? "", autoPlay_info = LogScheduler.I?.AutoPlayer,
            app_info = new() { ID = "fernwick.fair", version = Common.ApplicationVersion, segment = ABTestManager.I?.DataSet ?? "" },
            device_info = MakePlayData_Device_Info(),
            network_info = new() { IP = Global.UserInfo?.userDeviceIP ?? "", geo = Global.UserInfo?.countryCode ?? "" },
            scene_info = MakePlayData_Scene_Info(),
            user_info = player is null ? null : MakePlayData_User_Info(player),
            user_status = player is null ? null : MakePlayData_User_Status(player),
            user_currency = player is null ? null : MakePlayData_User_Currency(player),
            user_item = player is null ? null : MakePlayData_User_Item(player),
            user_content = player is null ? null : MakePlayData_User_Content(player),
        };
    }

    static string MakePlatformName() => OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux";

    /// A desktop has no advertising ID.
    static PlayData.Device_Info MakePlayData_Device_Info() => new()
    {
        hardwareModel = $"{RuntimeInformation.OSArchitecture}", OSVersion = RuntimeInformation.OSDescription, deviceUniqueIdentifier = PlatformData.GetDeviceUniqueIdentifier(),
        firebase_installationID = FirebaseManager.I?.InstallationID ?? "", language = $"{Common.SystemLanguageToLanguageID(World.Current.App.Language)}",
    };

    static PlayData.Scene_Info MakePlayData_Scene_Info()
    {
        var page = PageManager.I?.GetCurrPageData();
        return new() { pageID = $"{page?.PageID ?? PageID.None}", popupID = $"{page?.GetCurrPopupData()?.PopupID ?? PopupID.None}" };
    }

    static PlayData.User_Info MakePlayData_User_Info(ServerUserInfo player) => new()
    {
        accountNickname = player.multiPlayInfo.nickName ?? "", firstOpen = player.FirstAppOpenTime ?? "", ltv_revenue = player.LtvRevenueValue.ToString("0.00", CultureInfo.InvariantCulture),
    };

    static PlayData.User_Status MakePlayData_User_Status(ServerUserInfo player)
    {
        var isOnRelease = Global.UserInfo is { isOnReleaseLevel: true };
        var (carnival, arena) = (player.GrandCarnivalPlayInfo, player.AllStarArenaPlayInfo);
        return new()
        {
            currentReleaseGroupID = isOnRelease ? player.LevelGroupID : 0, currentReleaseLevelID = isOnRelease ? player.Level : 0,
            winningStreak = DataManager.I.GetWinStreakDataByStreakCount(player.GetWinStreakCountForData(Common.LEVELCATEGORYID_MAIN))?.streak ?? 0,
            currentLevelID_category_2 = carnival?.GetCurrLevelData() is null ? 0 : DataManager.I.GetPlaceInCourse(carnival.levelCategoryID, carnival.currStage, carnival.currLevel),
            currentLevelID_category_3 = arena?.GetCurrLevelData() is not null && player.multiPlayInfo.allStarData.sequence == AllStarArenaSequence.IsPlaying ? arena.currRound : 0,
            episodeID = player.MergeInfo?.currentEpisodeID ?? 0,
        };
    }

    static PlayData.User_Currency MakePlayData_User_Currency(ServerUserInfo player) => new()
    {
        balance_lives = GetTimeAppliedHeart(player), balance_tickets = GetTimeAppliedTicket(player), balance_energy = GetTimeAppliedEnergy(player),
        balance_coin = player.GetCoin(), balance_star = player.Star, balance_livesInbox = player.SurplusHeartInfoList.Count, balance_ticketsInbox = player.SurplusTicketInfoList.Count,
    };

    static PlayData.User_Item MakePlayData_User_Item(ServerUserInfo player) => new()
    {
        balance_preplayBooster1 = player.GetPrePlayBoosterCount(PrePlayBoosterType.Line),
        balance_preplayBooster2 = player.GetPrePlayBoosterCount(PrePlayBoosterType.Area),
        balance_preplayBooster3 = player.GetPrePlayBoosterCount(PrePlayBoosterType.Color),
        balance_ingameBooster1 = player.GetBoosterCount(1), balance_ingameBooster2 = player.GetBoosterCount(2),
        balance_ingameBooster3 = player.GetBoosterCount(3), balance_ingameBooster4 = player.GetBoosterCount(4),
    };

    // ---- contents, each described where it lies

    static readonly Action<ServerUserInfo, PlayData.User_Content>[] describers = [DescribeDailyBonus, DescribeSingleQuest, DescribeBingo, DescribeForestLeague, DescribePonyRace];

    /// What one of them can't tell, the others do.
    static PlayData.User_Content MakePlayData_User_Content(ServerUserInfo player)
    {
        var content = new PlayData.User_Content();
        foreach (var describe in describers)
        {
            try
            {
                describe(player, content);
            }
            catch (Exception e)
            {
                Log.Error("Telemetry", "A content can't be described.", e);
            }
        }
        return content;
    }
}
