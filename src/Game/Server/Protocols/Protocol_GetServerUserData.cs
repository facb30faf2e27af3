/*
 * Builds or repairs the player's record at login and returns it beside a copy of its earlier
 * state. OnRequest makes a record if there is none, fills empty fields, closes rewarded contests
 * and notes the running version. It then settles used boosters and a level that broke off, and
 * only after that eases the difficulty for a long absence, since that step depends on the lose
 * streak. Season collections are migrated before old events are removed, because the migration
 * copies from those events.
 */
using System.Globalization;

namespace Fernwick;

/// The player comes in: a new record is made, an old one is brought up to date, and a level that broke off is settled.
public sealed partial class Protocol_GetServerUserData : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetServerUserData;

    public sealed class RequestParam : ASettlingRequestParam
    {
        public int startLevelGroup, startLevel;
        public bool useReleaseLevel;
        public string installedVersion = "", installedTime = "";

        /// A level that broke off counts as lost.
        public bool checkIsPlaying = true;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>
        /// The old one is null for a player who had no record.
        /// </summary>
        public ServerUserData? oldServerUserData, newServerUserData;

        /// There are more levels since the last version.
        public bool changedMaxLevel;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref ServerUserData? record)
    {
        var own = (RequestParam)request;
        // Cloned before anything is changed, since all later steps work on the record itself.
        var response = new ResponseParam { oldServerUserData = record?.Clone() };
        record ??= MakeRecord(own, now);
        record.useReleaseLevel = own.useReleaseLevel;
        FillWhatIsMissing(own, record, now);
        CloseContests(record.multiPlayData, record.forestLeagueScore);
        response.changedMaxLevel = UpdateVersion(record);
        own.SettleBoosters(record);
        // Has to stand before EaseAfterAbsence: the loss added here can be the one that makes the
        // lose streak reach 1, and the marks cleared here would otherwise wipe the one set there.
        if (record.isPlaying && own.checkIsPlaying) SettleBrokenOffLevel(record);
        // Cleared even when checkIsPlaying is false, so the level is not taken for a broken-off
        // one at a later login.
        record.isPlaying = false;
        EaseAfterAbsence(record, now);
        record.UpdateOpenContents(record.level);
        // Must run before CheckContentsEvent, which may remove the events whose frame deals are
        // copied here.
        CheckMigrateSeasonCollection(record);
        CheckContentsEvent(record, now);
        response.newServerUserData = record;
        return response;
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response) => ((RequestParam)request).ForgetUsedBoosters();

    static ServerUserData MakeRecord(RequestParam own, DateTime now)
    {
        var constants = ConstDataManager.I.Data;
        // With empty lists where a fresh object has none, as every record that was stored once.
        var record = Common.JsonToObject<ServerUserData>(Common.ObjectToJson(new ServerUserData()))!;
        (record.userID, record.nextMissionUID) = (own.userID, 1);
        (record.levelGroupID, record.level) = (own.startLevelGroup == 0 ? 1 : own.startLevelGroup, own.startLevel == 0 ? 1 : own.startLevel);
        // The refill clocks start at the moment the record is made.
        record.lastHeartFillTimeTicks = record.lastTicketFillTimeTicks = record.lastEnergyFillTimeTicks = now.Ticks;
        record.AddLife_Rewarded(constants.initLifeCount);
        record.AddCoin_Rewarded(constants.initCoinCount);
        record.AddTicket_Rewarded(constants.initTicketCount);
        record.AddEnergy_Rewarded(constants.initEnergyCount);
        ReadOnlySpan<int> boosters = [constants.initBoosterCount_1, constants.initBoosterCount_2, constants.initBoosterCount_3, constants.initBoosterCount_4];
        // Booster IDs start at 1, so the first entry of the span goes to booster 1 and the last to
        // booster 4.
        for (var i = 0; i < boosters.Length; i++) record.AddBoosterCount_Rewarded(i + 1, boosters[i]);
        record.AddPrePlayBoosterCount_Rewarded(PrePlayBoosterType.Line, constants.initPrePlayBoosterCount_Line);
        record.AddPrePlayBoosterCount_Rewarded(PrePlayBoosterType.Area, constants.initPrePlayBoosterCount_Area);
        record.AddPrePlayBoosterCount_Rewarded(PrePlayBoosterType.Color, constants.initPrePlayBoosterCount_Color);
        return record;
    }

    /// <summary>
    /// Runs for new and old records alike and writes only what is still empty, so values once set
    /// survive later logins.
    /// </summary>
    static void FillWhatIsMissing(RequestParam own, ServerUserData record, DateTime now)
    {
        if (string.IsNullOrEmpty(record.userUID)) record.userUID = NetworkLogic.MakeUserUID(own.userID, now);
        if (string.IsNullOrEmpty(record.levelPlayUID)) record.levelPlayUID = NetworkLogic.MakeLevelPlayUID(now);
        if (string.IsNullOrEmpty(record.firstAppOpenTime)) record.firstAppOpenTime = now.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        if (string.IsNullOrEmpty(record.installedVersion)) record.installedVersion = own.installedVersion == "" ? Common.ApplicationVersion : own.installedVersion;
        // Both 0 and -1 count as unset. An install time that can't be parsed is replaced by now.
        if (record.multiPlayData.installedTicks is 0 or -1)
            record.multiPlayData.installedTicks = DateTime.TryParse(own.installedTime, CultureInfo.InvariantCulture, out var installed) ? installed.Ticks : now.Ticks;
        // The two device fields are written together, once. A step added below this line would be
        // skipped for each record that has a device ID.
        if (!string.IsNullOrEmpty(record.firstDeviceUniqueID)) return;
        record.firstDeviceUniqueID = PlatformData.GetDeviceUniqueIdentifier();
        record.firstDeviceUniqueIDWithTime = $"{record.firstDeviceUniqueID}_{now.Ticks}";
    }

    /// Those whose reward was taken are over.
    static void CloseContests(ServerUserData.AsyncMultiPlayData player, int forestLeagueScore)
    {
        var league = player.forestLeagueData;
        // Derived before ResetLeague runs, from the end time the league has up to then. Both 0 and
        // -1 count as unset.
        if (league.forestLeagueLastCycleEndUtcTimeTick is 0 or -1) league.forestLeagueLastCycleEndUtcTimeTick = GameTimeManager.ToUtc(league.leagueEndTimeTick);
        if (league.isRewarded) league.ResetLeague(forestLeagueScore);
        if (player.ponyRaceData.isRewarded) player.ponyRaceData.ResetRace();
        if (player.allStarData.isRewarded) player.allStarData.ResetArena();
    }

    static bool UpdateVersion(ServerUserData record)
    {
        var (old, running) = (record.currentVersion, Common.ApplicationVersion);
        // Versions are compared by their numeric parts, so 1.10 is newer than 1.9. An old version
        // that can't be parsed counts as outdated, and a record from a newer version keeps its
        // number.
        if (!string.IsNullOrEmpty(old) && Version.TryParse(old, out var before) && before >= Version.Parse(running)) return false;
        record.currentVersion = running;
        // A record without a version answers true. If either version has no release row, the
        // comparison with null gives false.
        return string.IsNullOrEmpty(old) || MainAssetCommon.GetReleaseVersionData(old)?.maxLevel < MainAssetCommon.GetReleaseVersionData(running)?.maxLevel;
    }

    static void SettleBrokenOffLevel(ServerUserData record)
    {
        // A category of 0 means none was noted, and the main levels are taken.
        var category = record.lastPlayedLevelCategoryID == 0 ? Common.LEVELCATEGORYID_MAIN : record.lastPlayedLevelCategoryID;
        Protocol_EndInGame.ClearFiredRules(record, category);
        record.AddLoseStreakCount(category, 1);
        record.SetWinStreakScore(category, 0);
        record.SetWinStreakCount(category, 0);
        // The record's own streak count is separate from the one per category and is reset only
        // for categories that use winning streaks.
        if (DataManager.I.GetLevelCategoryData(category) is { useWinningStreak: true }) record.winStreakCount = 0;
        NetworkLogic.StepAfterLoss(record, category, NetworkLogic.GetTemplate(DataManager.I.GetTryDifficultySequenceData(record.GetFileLevelGroupID(), record.GetFileLevel())));
    }

    /// Who comes back after long losing finds it easier.
    static void EaseAfterAbsence(ServerUserData record, DateTime now)
    {
        const int Main = Common.LEVELCATEGORYID_MAIN;
        // Only for who has lost at least once in a row on main levels and has a save time to count
        // from.
        if (record.GetLoseStreakCount(Main) < 1 || record.lastSaveTimeTicks <= 0) return;
        // Whole hours, cut and not rounded: 47 hours and 50 minutes count as 47.
        var hours = (int)(now - GameTimeManager.At(record.lastSaveTimeTicks)).TotalHours;
        record.SetAccessTimeDiff(Main, hours);
        var row = DataManager.I.FindAccessTimeDiffData(hours);
        if (row is null) return;
        Protocol_EndInGame.EaseBy(record, Main, row.decreaseDifficulty);
        // A row that also applies to further levels leaves its ID and the number of levels in the
        // record. Otherwise an earlier pair stays untouched.
        if (row.applyAdditiveLevel > 0) (record.accessTimeDiffDataID, record.remainAccessTimeDiffDataApplyCount) = (row.ID, row.applyAdditiveLevel);
        // Stays set until ClearFiredRules puts it back to 0.
        record.SetAbsolutLogicAccessTimeID(Main, row.ID);
    }
}
