namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// The league: who gathers most points in a fixed time.
    public sealed class ForestLeagueData
    {
        [Field(0)] public long leagueStartTicks;
        [Field(1)] public long leagueEndTicks;
        [Field(2)] public int startLevel;
        [Field(3)] public int currentLevel;
        [Field(4)] public int startScore;
        [Field(5)] public int currentScore;
        [Field(6)] public long lastUpdateTicks;
        [Field(7)] public List<Competitor> competitorList = [];
        [Field(8)] public ForestLeagueSequence sequence;
        [Field(9)] public int attendedCount;
        [Field(10)] public bool isRewarded;
        [Field(11)] public bool lastLeaguePlayState;
        [Field(12)] public long lastAttendedLeagueStartTicks;
        [Field(13)] public long lastRewardedDate;
        [Field(14)] public int autoAttendedStartScore;
        [Field(15)] public int autoAttendedStartLevel;
        [Field(16)] public int autoAttendedCurrentScore;
        [Field(17)] public int autoAttendedCurrentLevel;
        [Field(18)] public int leagueWinCount;
        [Field(19)] public long forestLeagueLastCycleEndUtcTicks;
        [Field(20)] public long forestLeaguePrevCycleEndUtcTicks;
        [Field(21)] public int forestLeaguePrevScore;

        /// The stars of the last league alone, which say whom to meet in the next.
        [Field(22)] public int lastLeagueStars;

        /// 0 in saves of before.
        [Field(23)] public long joinedTicks;

        /// Leagues that ended among the first places, one after another. One in which nothing was won changes nothing.
        [Field(24)] public int streak;

        /// 0 before the first result.
        [Field(25)] public int bestRank;

        /// How strong the others are: see Company.
        [Field(30)] public int company;

        /// By how much that has changed after the last league.
        [Field(31)] public int companyChange;

        /// The start of the league into which a won level has led.
        [Field(2250)] public long autoAttendedLeagueStartTicks;

        public bool IsAttended() => attendedCount > 0;
        public int GetTotalScore() => currentScore - startScore;

        /// Victories were counted before places were.
        public int GetBestRank() => leagueWinCount > 0 ? ContestManager.WINNER_RANK : bestRank;

        /// Each competitor once, and no more than fit in beside the player.
        public List<Competitor>? GetCompetitorList() =>
            Competitors.Tidy(competitorList, 0, ConstDataManager.I.Data.forestLeagueAttendUserCount, ContestManager.SortForestLeague);

        /// After the end of a league.
        public void ResetLeague(int currentForestLeagueScore)
        {
            forestLeaguePrevCycleEndUtcTicks = GameTimeManager.ToUtc(leagueEndTicks);
            forestLeaguePrevScore = currentForestLeagueScore;
            if (sequence == ForestLeagueSequence.IsPlaying) lastLeagueStars = GetTotalScore();
            (leagueStartTicks, leagueEndTicks) = (0, 0);
            (startLevel, currentLevel, startScore, currentScore) = (0, 0, 0, 0);
            (autoAttendedStartScore, autoAttendedStartLevel, autoAttendedLeagueStartTicks) = (0, 0, 0);
            competitorList = [];
            sequence = ForestLeagueSequence.None;
            (isRewarded, lastLeaguePlayState) = (false, false);
            Global.ChangeNotes(static notes => notes.BeginForestLeague(0));
        }
    }

    public sealed partial class ContestData
    {
        [Field(3)] public ForestLeagueData forestLeagueData = new();

        public bool HasForestLeagueCompetitors() => forestLeagueData.GetCompetitorList() is { Count: > 0 };
        public bool IsReadyToStartForestLeague() => !HasNickName() || forestLeagueData.sequence == ForestLeagueSequence.None;
        public bool IsPlayingForestLeague() => HasNickName() && forestLeagueData.sequence == ForestLeagueSequence.IsPlaying;
        public bool IsForestLeagueClearFirstLevel() => forestLeagueData.currentScore > forestLeagueData.startScore;

        /// The end belongs to the league.
        public bool IsRunningTimeForestLeague(DateTime time) =>
            forestLeagueData.leagueStartTicks <= time.Ticks && time.Ticks <= forestLeagueData.leagueEndTicks;

        /// Notes whether a level is played within a league.
        public void UpdateLastLeaguePlayState() =>
            forestLeagueData.lastLeaguePlayState = forestLeagueData.sequence == ForestLeagueSequence.IsPlaying && IsRunningTimeForestLeague(Now);

        /// The player as one of those who compete.
        public Competitor CreateMyLeagueData() => new()
        {
            nickName = nickName, startScore = forestLeagueData.startScore, currentScore = forestLeagueData.currentScore,
            lastUpdateTicks = forestLeagueData.lastUpdateTicks,
        };

        /// From 1.
        public int CalculateForestLeagueRanking() =>
            Competitors.RankOf(CreateMyLeagueData(), forestLeagueData.GetCompetitorList(), ContestManager.SortForestLeague);

        public bool IsInForestLeagueRankingReward() => DataManager.I.GetForestLeagueRankReward(CalculateForestLeagueRanking()) is not null;

        public static bool GetForestLeagueContentsCycleTime(DateTime targetTime, out DateTime startTime, out DateTime endTime)
        {
            var (cycle, start, length) = GameBuild.IsReleaseModeMultiPlay()
                ? (Constants.forestLeagueContentsCycle, Constants.forestLeagueContentsStartTimeInMinutes,
                    Constants.forestLeagueContentsLengthInMinutes)
                : (Constants.forestLeagueDevContentsCycle, Constants.forestLeagueDevContentsStartTimeInMinutes,
                    Constants.forestLeagueDevContentsLengthInMinutes);
            return GameTimeManager.IsInContentsCycle(targetTime, cycle, start, length, out startTime, out endTime);
        }

        public static DateTime GetNextForestLeagueStart(DateTime time) => GameBuild.IsReleaseModeMultiPlay()
            ? GameTimeManager.FindNextContentsCycle(time, Constants.forestLeagueContentsCycle, Constants.forestLeagueContentsStartTimeInMinutes)
            : GameTimeManager.FindNextContentsCycle(time, Constants.forestLeagueDevContentsCycle,
                Constants.forestLeagueDevContentsStartTimeInMinutes);

        /// One league in each window, and none that would soon be over.
        public bool IsNewForestLeagueOpen()
        {
            var lastEntry = GameBuild.IsReleaseModeMultiPlay()
                ? Constants.forestLeagueMinDurationSingleInMinutes : Constants.forestLeagueDevMinDurationSingleInMinutes;
            return GetForestLeagueContentsCycleTime(Now, out var startTime, out var endTime)
                && forestLeagueData.lastAttendedLeagueStartTicks != startTime.Ticks && Now < endTime.AddMinutes(-lastEntry);
        }

        /// The player takes part in the present league with a level that was won, and the fair has yet to say so.
        public bool IsRequestedLeagueForAutoAttend() => IsReadyToStartForestLeague() && forestLeagueData.autoAttendedLeagueStartTicks > 0
            && GetForestLeagueContentsCycleTime(Now, out var startTime, out _) && forestLeagueData.autoAttendedLeagueStartTicks == startTime.Ticks;

        /// There must be others to play with.
        public bool CanEnterNewForestLeague() => ContestManager.IsConnected && IsNewForestLeagueOpen();
    }
}

public sealed partial class PlayerNotes
{
    /// The start of the league that was last looked at here; the player may have gone on to the next one on another computer.
    public long forestLeagueNoted;
    public bool forestLeagueIsShownTooltip;
    public int forestLeagueLastPopupShownRanking = -1;

    /// The order after the last won level, from the first down to the player; empty once it is told who has passed since.
    public List<string?> forestLeagueOrder = [];

    /// After the last won level. After the next one that is no news.
    public bool forestLeagueToldFollower;
    public bool forestLeagueOnceAnimation;
    public long forestLeagueLastExperiencedLeagueEndTicks;
    public long forestLeagueLastServerSyncTicks;
    public bool afterForestLeagueEndedFetch;

    internal void BeginForestLeague(long start)
    {
        (forestLeagueNoted, forestLeagueOnceAnimation, afterForestLeagueEndedFetch) = (start, false, false);
        (forestLeagueLastPopupShownRanking, forestLeagueOrder, forestLeagueToldFollower) = (-1, [], false);
    }
}
