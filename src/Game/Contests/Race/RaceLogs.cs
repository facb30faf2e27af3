namespace Fernwick;

public static partial class MainAssetCommon
{
    static void DescribePonyRace(ServerUserInfo player, PlayData.User_Content content)
    {
        var race = player.multiPlayInfo.ponyRaceInfo;
        content.pony_race_attend = race.sequence == PonyRaceSequence.IsPlaying ? race.accumulatedAttendedCount : 0;
        content.pony_race_status = player.multiPlayInfo.CalculatePonyRaceRanking();
        content.pony_race_status_winners_streak = race.winnersStreak;
        content.pony_race_completeCount = race.rewardedDateList.Count(IsToday);
    }

    public static void SendPonyRaceLog(int rank, ContentProgressType progressType, int totalLevelClearCount)
    {
        var streak = Global.ServerUserInfo?.multiPlayInfo.ponyRaceInfo.winnersStreak ?? 0;
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_PONY_RACE, progressType, rank);
        TrySendContentsLog($"{ContentsOpenType.PonyRace}", progressType,
            new() { statusRanking = rank, progress10 = streak, progress100 = totalLevelClearCount });
    }
}
