namespace Fernwick;

public static partial class MainAssetCommon
{
    static void DescribePonyRace(ServerUserInfo player, PlayData.User_Content content)
    {
        var (contests, race) = (player.multiPlayInfo, player.multiPlayInfo.ponyRaceData);
        content.pony_race_attend = race.sequence == PonyRaceSequence.IsPlaying ? race.accumulatedAttendedCount : 0;
        (content.pony_race_status, content.pony_race_status_winners_streak) = (contests.CalculatePonyRaceRanking(), race.winnersStreak);
        content.pony_race_completeCount = race.rewardedDateList.Count(static ticks => NetworkCommon.IsEqualDate(GameTimeManager.At(ticks), GameTimeManager.UtcNow));
    }

    public static void SendPonyRaceLog(int rank, ContentProgressType progressType, int totalLevelClearCount)
    {
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_PONY_RACE, progressType, rank);
        TrySendContentsLog($"{ContentsOpenType.PonyRace}", progressType, statusRanking: rank,
            progress10: Global.ServerUserInfo?.multiPlayInfo.ponyRaceData.winnersStreak ?? 0, progress100: totalLevelClearCount);
    }
}
