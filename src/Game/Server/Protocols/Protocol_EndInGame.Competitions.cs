/*
 * Carries the end of a level into the league, the race and the arena. UpdateMultiPlay calls the
 * three in turn, and each checks for itself that its contest is open and running. All of them note
 * the time through IsLater, but only the league lets the answer decide whether the score grows.
 */
namespace Fernwick;

/// Won levels count in the player's contests. A clock that was set back since the last one earns nothing.
public sealed partial class Protocol_EndInGame
{
    /// <summary>
    /// Reads record.level as the level after this one, with oldLevel as the one before, so the
    /// record must have been moved on before the call.
    /// </summary>
    static void UpdateMultiPlay(RequestParam own, int forestLeagueScore, int oldLevel, ServerUserData record)
    {
        UpdateForestLeague(own.success, forestLeagueScore, own.canEnterNewLeague, oldLevel, record);
        UpdatePonyRace(own.success, record);
        if (own.success && own.levelCategoryID == Common.LEVELCATEGORYID_ALLSTARARENA) UpdateAllStarArena(record);
    }

    static void UpdateForestLeague(bool isClear, int score, bool canEnterNewLeague, int oldLevel, ServerUserData record)
    {
        if (!record.IsOpenContents(ContentsOpenType.ForestLeague)) return;
        var (player, league) = (record.multiPlayData, record.multiPlayData.forestLeagueData);
        // Noted before the check for a win, so that a lost level updates it too.
        league.lastLeaguePlayState = IsInLeague(player);
        if (!isClear) return;
        if (!player.IsPlayingForestLeague())
        {
            // A win outside a league can still count for the next one, if the player has attended
            // before and may enter now. The values before and after the level are kept for the
            // league's Enter, so the start has to be noted before the score is raised.
            if (!league.IsAttended() || !player.IsReadyToStartForestLeague() || !canEnterNewLeague) return;
            (league.autoAttendedStartScore, league.autoAttendedStartLevel) = (record.forestLeagueScore, oldLevel);
            record.forestLeagueScore = Stocks.Sum(record.forestLeagueScore, score);
            (league.autoAttendedCurrentScore, league.autoAttendedCurrentLevel) = (record.forestLeagueScore, record.level);
            return;
        }
        // The league is still marked as playing but its time is over, so the win adds nothing.
        if (!league.lastLeaguePlayState) return;
        // With a clock set back the score stays, while the level and the standing below are still
        // brought up to date.
        if (IsLater(ref league.lastUpdateTick, GameTimeManager.UtcNow)) record.forestLeagueScore = Stocks.Sum(record.forestLeagueScore, score);
        (league.currentLevel, league.currentScore) = (record.level, record.forestLeagueScore);
    }

    /// Also asked when a level begins.
    internal static bool IsInLeague(ServerUserData.AsyncMultiPlayData player) =>
        player.forestLeagueData.sequence == ForestLeagueSequence.IsPlaying && player.IsRunningTimeForestLeague(GameTimeManager.ToLocal(MultiPlayManager.SyncedUtcNow));

    static void UpdatePonyRace(bool isClear, ServerUserData record)
    {
        var player = record.multiPlayData;
        if (!isClear || !record.IsOpenContents(ContentsOpenType.PonyRace) || !player.IsPlayingPonyRace() || !player.IsRunningLevelPonyRace()) return;
        // Called only to note the time. The level is taken over even when the clock was set back.
        IsLater(ref player.ponyRaceData.lastUpdateTick, GameTimeManager.UtcNow);
        player.ponyRaceData.currentLevel = record.level;
    }

    static void UpdateAllStarArena(ServerUserData record)
    {
        if (!record.IsOpenContents(ContentsOpenType.AllStarArena)) return;
        var player = record.multiPlayData;
        // Once the arena has ended its time is no longer touched, but the play is still counted.
        if (!player.IsEndedAllStarArena()) IsLater(ref player.allStarData.lastUpdateTick, MultiPlayManager.SyncedUtcNow);
        player.totalAllStarArenaPlayCount++;
    }

    /// Notes the time, unless a later one was seen before.
    static bool IsLater(ref long lastTicks, DateTime now)
    {
        // An equal time passes. With 100 noted, 100 is accepted, while 99 is refused and leaves
        // 100 in place.
        if (now.Ticks < lastTicks)
        {
            Log.Info("Protocol", "This user changed the time");
            return false;
        }
        lastTicks = now.Ticks;
        return true;
    }
}
