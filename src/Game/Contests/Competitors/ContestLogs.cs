namespace Fernwick;

public static class ContestLogs
{
    /// What a level has brought in the contests.
    public static void SendContestProgressLogs(PlayerView before, PlayerView after)
    {
        var (old, contests) = (before.multiPlayInfo, after.multiPlayInfo);
        if (contests.IsPlayingForestLeague() && contests.forestLeagueInfo.GetTotalScore() > old.forestLeagueInfo.GetTotalScore())
            LeagueLogs.SendForestLeagueLog(contests.CalculateForestLeagueRanking(), ContentProgressType.Progress);
        if (contests.IsPlayingPonyRace() && contests.GetPonyRaceTotalClearCount() is var clears && clears > old.GetPonyRaceTotalClearCount())
            RaceLogs.SendPonyRaceLog(contests.CalculatePonyRaceRanking(), ContentProgressType.Progress, clears);
    }
}
