namespace Fernwick;

public sealed partial class ServerUserData
{
    /// The league: who gathers most points in a fixed time.
    public sealed class ForestLeagueData
    {
        [FireStoreField(0)] public long leagueStartTimeTick;
        [FireStoreField(1)] public long leagueEndTimeTick;
        [FireStoreField(2)] public int startLevel;
        [FireStoreField(3)] public int currentLevel;
        [FireStoreField(4)] public int startScore;
        [FireStoreField(5)] public int currentScore;
        [FireStoreField(6)] public long lastUpdateTick;
        [FireStoreField(7)] public List<MultiPlayUserData> competitorList = [];
        [FireStoreField(8)] public ForestLeagueSequence sequence;
        [FireStoreField(9)] public int attendedCount;
        [FireStoreField(10)] public bool isRewarded;
        [FireStoreField(11)] public bool lastLeaguePlayState;
        [FireStoreField(12)] public long lastAttendedLeagueStartTimeTick;
        [FireStoreField(13)] public long lastRewardedDate;
        [FireStoreField(14)] public int autoAttendedStartScore;
        [FireStoreField(15)] public int autoAttendedStartLevel;
        [FireStoreField(16)] public int autoAttendedCurrentScore;
        [FireStoreField(17)] public int autoAttendedCurrentLevel;
        [FireStoreField(18)] public int leagueWinCount;
        [FireStoreField(19)] public long forestLeagueLastCycleEndUtcTimeTick;
        [FireStoreField(20)] public long forestLeaguePrevCycleEndUtcTimeTick;
        [FireStoreField(21)] public int forestLeaguePrevScore;

        public bool IsAttended() => attendedCount > 0;
        public int GetTotalScore() => currentScore - startScore;

        /// Each competitor once, and no more than fit in beside the player.
        public List<MultiPlayUserData>? GetCompetitorList() =>
            Competitors.Tidy(competitorList, 0, ConstDataManager.I.Data.forestLeagueAttendUserCount, MultiPlayManager.SortForestLeague);

        /// After the end of a league.
        public void ResetLeague(int currentForestLeagueScore)
        {
            forestLeaguePrevCycleEndUtcTimeTick = GameTimeManager.ToUtc(leagueEndTimeTick);
            forestLeaguePrevScore = currentForestLeagueScore;
            (leagueStartTimeTick, leagueEndTimeTick) = (0, 0);
            (startLevel, currentLevel, startScore, currentScore) = (0, 0, 0, 0);
            (autoAttendedStartScore, autoAttendedStartLevel) = (0, 0);
            competitorList = [];
            sequence = ForestLeagueSequence.None;
            (isRewarded, lastLeaguePlayState) = (false, false);
            Global.ChangeUserInfo(user =>
            {
                (user.forestLeagueOnceAnimation, user.afterForestLeagueEndedFetch) = (false, false);
                user.forestLeagueLastPopupShownRanking = -1;
            });
        }
    }

    public sealed partial class AsyncMultiPlayData
    {
        public bool HasForestLeagueCompetitors() => forestLeagueData.GetCompetitorList() is { Count: > 0 };
        public bool IsReadyToStartForestLeague() => !HasNickName() || forestLeagueData.sequence == ForestLeagueSequence.None;
        public bool IsPlayingForestLeague() => HasNickName() && forestLeagueData.sequence == ForestLeagueSequence.IsPlaying;
        public bool IsForestLeagueClearFirstLevel() => forestLeagueData.currentScore > forestLeagueData.startScore;

        /// The end belongs to the league.
        public bool IsRunningTimeForestLeague(DateTime time) =>
            forestLeagueData.leagueStartTimeTick <= time.Ticks && time.Ticks <= forestLeagueData.leagueEndTimeTick;

        /// Notes whether a level is played within a league.
        public void UpdateLastLeaguePlayState() =>
            forestLeagueData.lastLeaguePlayState = forestLeagueData.sequence == ForestLeagueSequence.IsPlaying && IsRunningTimeForestLeague(Now);

        /// From 1.
        public int CalculateForestLeagueRanking()
        {
            var me = new MultiPlayUserData
            {
                startLevel = forestLeagueData.startLevel,
                startScore = forestLeagueData.startScore,
                currentLevel = forestLeagueData.currentLevel,
                currentScore = forestLeagueData.currentScore,
                lastUpdateTick = forestLeagueData.lastUpdateTick,
            };
            return Competitors.RankOf(me, forestLeagueData.GetCompetitorList(), MultiPlayManager.SortForestLeague);
        }

        public static bool GetForestLeagueContentsCycleTime(DateTime targetTime, out DateTime startTime, out DateTime endTime)
        {
            var (cycle, start, length) = Common.IsReleaseModeMultiPlay()
                ? (Constants.forestLeagueContentsCycle, Constants.forestLeagueContentsStartTimeInMinutes,
                    Constants.forestLeagueContentsLengthInMinutes)
                : (Constants.forestLeagueDevContentsCycle, Constants.forestLeagueDevContentsStartTimeInMinutes,
                    Constants.forestLeagueDevContentsLengthInMinutes);
            return GameTimeManager.IsInContentsCycle(targetTime, cycle, start, length, out startTime, out endTime);
        }

        /// One league in each window, and none that would soon be over.
        public bool CanEnterNewForestLeague(int levelGroup, int level, bool isReleaseLevel, out DateTime startTime, out DateTime endTime,
            out bool isValidContentsCycle, out bool isNetworkConnected)
        {
            isNetworkConnected = MultiPlayManager.IsConnected;
            var lastEntry = Common.IsReleaseModeMultiPlay()
                ? Constants.forestLeagueMinDurationSingleInMinutes : Constants.forestLeagueDevMinDurationSingleInMinutes;
            isValidContentsCycle = GetForestLeagueContentsCycleTime(Now, out startTime, out endTime)
                && forestLeagueData.lastAttendedLeagueStartTimeTick != startTime.Ticks && Now < endTime.AddMinutes(-lastEntry);
            return isNetworkConnected && isValidContentsCycle;
        }
    }
}
