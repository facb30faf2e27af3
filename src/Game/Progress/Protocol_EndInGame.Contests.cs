namespace Fernwick;

/// What a level means for the league, the race and the arena.
public sealed partial class Protocol_EndInGame
{
    static void UpdateMultiPlay(RequestParam own, PlayerRecord record, int forestLeagueScore, int oldLevel)
    {
        Global.MultiPlayManager.IsRequestedLeagueForAutoAttend = false;
        if (record.IsOpenContents(ContentsOpenType.ForestLeague)) UpdateForestLeague(own, record, forestLeagueScore, oldLevel);
        if (own.success && record.IsOpenContents(ContentsOpenType.PonyRace)) UpdatePonyRace(record);
        if (own.levelCategoryID != LevelCategory.ALLSTARARENA || !record.IsOpenContents(ContentsOpenType.AllStarArena)) return;
        if (own.success) UpdateAllStarArena(record);
        Global.MultiPlayManager.AllStarArena.Fetch(FetchData.AfterLevel);
    }

    static void UpdateForestLeague(RequestParam own, PlayerRecord record, int score, int oldLevel)
    {
        var (contest, league) = (record.multiPlayData, record.multiPlayData.forestLeagueData);
        contest.UpdateLastLeaguePlayState();
        if (!own.success) return;
        if (!contest.IsPlayingForestLeague())
        {
            if (league.IsAttended() && contest.IsReadyToStartForestLeague() && own.canEnterNewLeague) EnterNextLeague(record, score, oldLevel);
            return;
        }
        if (!league.lastLeaguePlayState) return;
        if (IsNew(ref league.lastUpdateTick, GameTimeManager.UtcNow)) record.forestLeagueScore += score;
        (league.currentLevel, league.currentScore) = (record.level, record.forestLeagueScore);
        Global.MultiPlayManager.ForestLeague.Fetch(FetchData.AfterLevel);
    }

    /// Who has played before takes part again without being asked; this level is the first that counts.
    static void EnterNextLeague(PlayerRecord record, int score, int oldLevel)
    {
        var league = record.multiPlayData.forestLeagueData;
        (league.autoAttendedStartScore, league.autoAttendedStartLevel) = (record.forestLeagueScore, oldLevel);
        record.forestLeagueScore += score;
        (league.autoAttendedCurrentScore, league.autoAttendedCurrentLevel) = (record.forestLeagueScore, record.level);
        Global.MultiPlayManager.IsRequestedLeagueForAutoAttend = true;
    }

    static void UpdatePonyRace(PlayerRecord record)
    {
        var (contest, race) = (record.multiPlayData, record.multiPlayData.ponyRaceData);
        if (!contest.IsPlayingPonyRace() || !contest.IsRunningLevelPonyRace()) return;
        IsNew(ref race.lastUpdateTick, GameTimeManager.UtcNow);
        race.currentLevel = record.level;
        // Those who keep to the player's pace need every step of it.
        Global.MultiPlayManager.PonyRace.Fetch(FetchData.AfterLevel with { dataLifeTime = 0 });
    }

    static void UpdateAllStarArena(PlayerRecord record)
    {
        var contest = record.multiPlayData;
        if (contest.IsEndedAllStarArena()) Log.Info("Protocol", "[AllStarArena]UpdateArena:End");
        else IsNew(ref contest.allStarData.lastUpdateTick, MultiPlayManager.SyncedUtcNow);
        contest.totalAllStarArenaPlayCount++;
    }

    /// A clock that was set back wins nothing.
    static bool IsNew(ref long lastUpdateTick, DateTime now)
    {
        if (now.Ticks < lastUpdateTick)
        {
            Log.Info("Protocol", "This user changed the time");
            return false;
        }
        lastUpdateTick = now.Ticks;
        return true;
    }
}
