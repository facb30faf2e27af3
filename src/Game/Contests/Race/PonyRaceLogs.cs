namespace Fernwick;

public static class PonyRaceLogs
{
    internal static void DescribePonyRace(PlayerView player, PlayData log)
    {
        var content = log.user_content!;
        var race = player.Contests.ponyRaceData;
        content.pony_race_attend = race.sequence == PonyRaceSequence.IsPlaying ? race.accumulatedAttendedCount : 0;
        content.pony_race_status = player.Contests.CalculatePonyRaceRanking();
        content.pony_race_status_winners_streak = race.winnersStreak;
        content.pony_race_completeCount = race.rewardedDateList.Count(ForestLeagueLogs.IsToday);
    }

    /// <summary>`contests`: the state before the prize was collected, because collecting it resets the race.</summary>
    public static void SendPonyRaceLog(PlayerRecord.ContestData contests, ContentProgressType progressType, int rank)
    {
        PlayLogs.LogContent(Analytics.CustomParameterContentPonyRace, progressType, rank);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.PonyRace}", progressType, new()
        {
            statusRanking = rank, progress10 = contests.ponyRaceData.winnersStreak, progress100 = contests.GetPonyRaceTotalClearCount(),
        });
    }
}
