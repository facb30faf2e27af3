namespace Fernwick;

public static partial class MainAssetCommon
{
    static void DescribeForestLeague(ServerUserInfo player, PlayData.User_Content content)
    {
        var league = player.multiPlayInfo.forestLeagueInfo;
        content.league_cup_attend = league.sequence == ForestLeagueSequence.IsPlaying ? 1 : 0;
        content.league_cup_status = player.multiPlayInfo.CalculateForestLeagueRanking();
        content.league_cup_completeCount = IsToday(league.lastRewardedDate) ? 1 : 0;
    }

    static bool IsToday(long utcTicks) => NetworkCommon.IsEqualDate(GameTimeManager.At(utcTicks), GameTimeManager.UtcNow);

    public static void SendForestLeagueLog(int rank, ContentProgressType progressType)
    {
        var score = Global.ServerUserInfo?.multiPlayInfo.forestLeagueInfo.GetTotalScore() ?? 0;
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_LEAGUE_CUP, progressType, rank);
        TrySendContentsLog($"{ContentsOpenType.ForestLeague}", progressType, new() { statusRanking = rank, progress10000 = score });
    }
}
