namespace Fernwick;

public static partial class MainAssetCommon
{
    static void DescribeForestLeague(ServerUserInfo player, PlayData.User_Content content)
    {
        var (contests, league) = (player.multiPlayInfo, player.multiPlayInfo.forestLeagueData);
        (content.league_cup_attend, content.league_cup_status) = (league.sequence == ForestLeagueSequence.IsPlaying ? 1 : 0, contests.CalculateForestLeagueRanking());
        content.league_cup_completeCount = league.lastRewardedDate >= 1 && NetworkCommon.IsEqualDate(GameTimeManager.At(league.lastRewardedDate), GameTimeManager.UtcNow) ? 1 : 0;
    }

    public static void SendForestLeagueLog(int rank, ContentProgressType progressType)
    {
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_LEAGUE_CUP, progressType, rank);
        TrySendContentsLog($"{ContentsOpenType.ForestLeague}", progressType, statusRanking: rank, progress10000: Global.ServerUserInfo?.multiPlayInfo.forestLeagueData.GetTotalScore() ?? 0);
    }
}
