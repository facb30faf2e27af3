using System.Globalization;
using System.Runtime.InteropServices;

namespace Fernwick;

/// <summary>Fills in what each play log tells of the game and the player.</summary>
public static class PlayDataMaker
{
    /// <summary>Returns a folder for this kind of log and this day.</summary>
    internal static string MakeLogFolder(PlayerType playerType, DateTime dateTime, string kind)
    {
        var players = playerType switch { PlayerType.User => "user", PlayerType.AutoPlay => "autoPlay", _ => "tester" };
        kind = char.ToLowerInvariant(kind[0]) + kind[1..];
        return $"{LogFolder.LogDirectoryPrefix}/database_log_schema2.0_{players}/{kind}/{DateOf(dateTime)}";
    }

    static string DateOf(DateTime time) => time.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>Returns a log to which the sender adds the event.</summary>
    internal static PlayData MakePlayData(LogEventType logEventType, PlayerType playerType)
    {
        var now = GameTimeManager.UtcNow;
        var log = new PlayData
        {
            remotePath = MakeLogFolder(playerType, now, $"{logEventType}"), log_eventName = $"{logEventType}",
            playerType = $"{playerType}", platform = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux",
            log_date = DateOf(now), log_timestamp = Formats.GetLogTimestamp(now), user_pseudo_id = CloudLink.I?.InstallationID ?? "",
            autoPlay_info = LogScheduler.I?.AutoPlayer,
            app_info = new() { ID = "fernwick.fair", version = GameBuild.ApplicationVersion, segment = ABTestManager.I?.DataSet ?? "" },
            device_info = MakePlayData_Device_Info(),
            network_info = new() { IP = Global.Notes?.userDeviceIP ?? "", geo = Global.Notes?.countryCode ?? "" },
            scene_info = MakePlayData_Scene_Info(),
        };
        if (Global.Player is not { } player) return log;
        (log.accountID, log.user_info, log.user_status) = (player.UserUID ?? "", MakePlayData_User_Info(player), MakePlayData_User_Status(player));
        (log.user_currency, log.user_item) = (MakePlayData_User_Currency(player), MakePlayData_User_Item(player));
        DescribeContents(player, log);
        return log;
    }

    /// <summary>Leaves out the advertising ID, which a desktop doesn't have.</summary>
    static PlayData.Device_Info MakePlayData_Device_Info() => new()
    {
        hardwareModel = $"{RuntimeInformation.OSArchitecture}", OSVersion = RuntimeInformation.OSDescription,
        language = $"{Formats.SystemLanguageToLanguageID(World.Current.App.Language)}",
        deviceUniqueIdentifier = PlatformData.GetDeviceUniqueIdentifier(), installationID = CloudLink.I?.InstallationID ?? "",
    };

    static PlayData.Scene_Info MakePlayData_Scene_Info()
    {
        var page = PageManager.I?.GetCurrPageData();
        return new() { pageID = $"{page?.PageID ?? PageID.None}", popupID = $"{page?.GetCurrPopupData()?.PopupID ?? PopupID.None}" };
    }

    static PlayData.User_Info MakePlayData_User_Info(PlayerView player) => new()
    {
        accountNickname = player.Contests.nickName ?? "", firstOpen = player.FirstAppOpenTime ?? "",
        ltv_revenue = player.LtvRevenueValue.ToString("0.00", CultureInfo.InvariantCulture),
    };

    static PlayData.User_Status MakePlayData_User_Status(PlayerView player)
    {
        var status = new PlayData.User_Status { episodeID = player.MergeData?.currentEpisodeID ?? 0 };
        if (Global.Notes is { isOnReleaseLevel: true })
            (status.currentReleaseGroupID, status.currentReleaseLevelID) = (player.LevelGroupID, player.Level);
        var wins = player.GetWinStreakCountForData(LevelCategory.Main);
        status.winningStreak = DataManager.I.GetWinStreakDataByStreakCount(wins)?.streak ?? 0;
        if (player.GrandCarnivalPlayData is { } carnival && carnival.GetCurrLevelData() is not null)
            status.currentLevelID_category_2 = carnival.GetPlace(carnival.currStage, carnival.currLevel);
        return status;
    }

    static PlayData.User_Currency MakePlayData_User_Currency(PlayerView player) => new()
    {
        balance_lives = LevelFare.Life.CountNow(player), balance_tickets = LevelFare.Ticket.CountNow(player),
        balance_energy = Refillable.Energy.CountNow(player),
        balance_coin = player.GetCoin(), balance_star = player.Star,
        balance_livesInbox = player.SurplusLifeDataList.Count, balance_ticketsInbox = player.SurplusTicketDataList.Count,
    };

    static PlayData.User_Item MakePlayData_User_Item(PlayerView player) => new()
    {
        balance_preplayBooster1 = player.GetPrePlayBoosterCount(PrePlayBoosterType.Line),
        balance_preplayBooster2 = player.GetPrePlayBoosterCount(PrePlayBoosterType.Area),
        balance_preplayBooster3 = player.GetPrePlayBoosterCount(PrePlayBoosterType.Color),
        balance_ingameBooster1 = player.GetBoosterCount(1), balance_ingameBooster2 = player.GetBoosterCount(2),
        balance_ingameBooster3 = player.GetBoosterCount(3), balance_ingameBooster4 = player.GetBoosterCount(4),
    };

    // ---- contents, which describe themselves

    /// <summary>An error in one content doesn't keep the others out of the log.</summary>
    static void DescribeContents(PlayerView player, PlayData log)
    {
        log.user_content = new();
        foreach (var content in FairEvents.All.OfType<IToldInLogs>())
        {
            try
            {
                content.Describe(player, log);
            }
            catch (Exception e)
            {
                Log.Error("Telemetry", "A content can't be described.", e);
            }
        }
    }
}
