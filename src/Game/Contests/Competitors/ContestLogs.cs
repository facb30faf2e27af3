namespace Fernwick;

public static partial class MainAssetCommon
{
    /// What a level has brought in the contests.
    public static void SendContestProgressLogs(ServerUserInfo before, ServerUserInfo after)
    {
        var (old, contests) = (before.multiPlayInfo, after.multiPlayInfo);
        if (contests.IsPlayingForestLeague() && contests.forestLeagueInfo.GetTotalScore() > old.forestLeagueInfo.GetTotalScore())
            SendForestLeagueLog(contests.CalculateForestLeagueRanking(), ContentProgressType.Progress);
        if (contests.IsPlayingPonyRace() && contests.GetPonyRaceTotalClearCount() is var clears && clears > old.GetPonyRaceTotalClearCount())
            SendPonyRaceLog(contests.CalculatePonyRaceRanking(), ContentProgressType.Progress, clears);
    }
}
