namespace Fernwick;

public static class ForestLeagueLogs
{
    internal static void DescribeForestLeague(PlayerView player, PlayData log)
    {
        var content = log.user_content!;
        var league = player.Contests.forestLeagueData;
        content.league_cup_attend = league.sequence == ForestLeagueSequence.IsPlaying ? 1 : 0;
        content.league_cup_status = player.Contests.CalculateForestLeagueRanking();
        content.league_cup_completeCount = IsToday(league.lastRewardedDate) ? 1 : 0;
    }

    internal static bool IsToday(long utcTicks) => Calendar.IsEqualDate(GameTimeManager.At(utcTicks), GameTimeManager.UtcNow);

    /// <summary>`contests`: the state before the prize was collected, because collecting it resets the league.</summary>
    public static void SendForestLeagueLog(PlayerRecord.ContestData contests, ContentProgressType progressType, int rank)
    {
        PlayLogs.LogContent(Analytics.CustomParameterContentLeagueCup, progressType, rank);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.ForestLeague}", progressType,
            new() { statusRanking = rank, progress10000 = contests.forestLeagueData.GetTotalScore() });
    }
}
