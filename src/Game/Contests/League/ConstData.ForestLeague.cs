namespace Fernwick;

public sealed partial class ConstData
{
    public int forestLeagueMinDurationSingleInMinutes;
    public int forestLeagueContentsCycle;
    public int[] forestLeagueContentsStartTimeInMinutes = [];
    public int[] forestLeagueContentsLengthInMinutes = [];
    public int forestLeagueDevMinDurationSingleInMinutes;
    public int forestLeagueDevContentsCycle;
    public int[] forestLeagueDevContentsStartTimeInMinutes = [];
    public int[] forestLeagueDevContentsLengthInMinutes = [];
    public int forestLeagueAttendUserCount;
    public int[] forestLeagueDisplayDifficultyPoint = [];
    [Dependency(DataManager.Key.GameRewardData)] public int forestLeagueStartRewardID;
    public int forestLeagueEarlyMatchingThreshold;
    public int forestLeagueEarlyMatchingUpperUserCount;
    public int forestLeagueEarlyMatchingLowerUserCount;
    public int forestLeagueEarlyMatchingFakeUserCount;
    public int forestLeagueNormalMatchingUpperUserCount;
    public int forestLeagueNormalMatchingLowerUserCount;
    public int forestLeagueSearchTimeInMinutes;
    public int releaseForestLeagueJoinUserCountPermyriadMin;
}
