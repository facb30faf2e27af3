namespace Fernwick;

public static class RaceLogs
{
    internal static void DescribePonyRace(PlayerView player, PlayData log)
    {
        var content = log.user_content!;
        var race = player.multiPlayInfo.ponyRaceInfo;
        content.pony_race_attend = race.sequence == PonyRaceSequence.IsPlaying ? race.accumulatedAttendedCount : 0;
        content.pony_race_status = player.multiPlayInfo.CalculatePonyRaceRanking();
        content.pony_race_status_winners_streak = race.winnersStreak;
        content.pony_race_completeCount = race.rewardedDateList.Count(LeagueLogs.IsToday);
    }

    public static void SendPonyRaceLog(int rank, ContentProgressType progressType, int totalLevelClearCount)
    {
        var streak = Global.Player?.multiPlayInfo.ponyRaceInfo.winnersStreak ?? 0;
        PlayLogs.LogContent(CloudLink.CUSTOM_PARAMETER_CONTENT_PONY_RACE, progressType, rank);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.PonyRace}", progressType,
            new() { statusRanking = rank, progress10 = streak, progress100 = totalLevelClearCount });
    }
}
