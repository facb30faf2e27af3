namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>The player's league, in which the competitor with most stars at the end wins.</summary>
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

        /// <summary>Stars won in the last league. They decide how strong the next rivals are.</summary>
        [Field(22)] public int lastLeagueStars;

        /// <summary>When the player entered the league, in UTC ticks; 0 in old saves.</summary>
        [Field(23)] public long joinedTicks;

        /// <summary>Leagues in a row that ended among the first places. A league without a star changes nothing.</summary>
        [Field(24)] public int streak;

        /// <summary>Best place so far; 0 before the first result.</summary>
        [Field(25)] public int bestRank;

        /// <summary>Strength of the rivals: see `RivalStrength`.</summary>
        [Field(30)] public int company;

        /// <summary>Change of the rivals' strength (`company`) after the last league.</summary>
        [Field(31)] public int companyChange;

        /// <summary>Start of the league that a won level has entered the player into; 0 for none.</summary>
        [Field(2250)] public long autoAttendedLeagueStartTicks;

        public bool IsAttended() => attendedCount > 0;
        public int GetTotalScore() => currentScore - startScore;

        /// <summary>Returns the best place so far, or 0 before the first result. Old saves only have the number of victories.</summary>
        public int GetBestRank() => leagueWinCount > 0 ? ContestManager.WinnerRank : bestRank;

        /// <summary>Returns the rivals, without duplicates. Removes the last ones if there are too many.</summary>
        public List<Competitor>? GetCompetitorList() =>
            Competitors.Tidy(competitorList, 0, ConstDataManager.I.Data.forestLeagueAttendUserCount, ContestManager.SortForestLeague);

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

        /// <summary>`leagueEndTicks` itself still belongs to the league.</summary>
        public bool IsRunningTimeForestLeague(DateTime time) =>
            forestLeagueData.leagueStartTicks <= time.Ticks && time.Ticks <= forestLeagueData.leagueEndTicks;

        /// <summary>Called when a level begins and when it ends: notes whether the player is in a running league.</summary>
        public void UpdateLastLeaguePlayState() =>
            forestLeagueData.lastLeaguePlayState = forestLeagueData.sequence == ForestLeagueSequence.IsPlaying && IsRunningTimeForestLeague(Now);

        /// <summary>Returns the player as a competitor.</summary>
        public Competitor CreateMyLeagueData() => new()
        {
            nickName = nickName, startScore = forestLeagueData.startScore, currentScore = forestLeagueData.currentScore,
            lastUpdateTicks = forestLeagueData.lastUpdateTicks,
        };

        /// <summary>Returns the player's place; 1 is the first.</summary>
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

        /// <summary>True if the player can enter the present league: not twice, and not shortly before its end.</summary>
        public bool IsNewForestLeagueOpen()
        {
            var lastEntry = GameBuild.IsReleaseModeMultiPlay()
                ? Constants.forestLeagueMinDurationSingleInMinutes : Constants.forestLeagueDevMinDurationSingleInMinutes;
            return GetForestLeagueContentsCycleTime(Now, out var startTime, out var endTime)
                && forestLeagueData.lastAttendedLeagueStartTicks != startTime.Ticks && Now < endTime.AddMinutes(-lastEntry);
        }

        /// <summary>True if a won level has entered the player into the present league, but the fair hasn't told so yet.</summary>
        public bool IsRequestedLeagueForAutoAttend() => IsReadyToStartForestLeague() && forestLeagueData.autoAttendedLeagueStartTicks > 0
            && GetForestLeagueContentsCycleTime(Now, out var startTime, out _) && forestLeagueData.autoAttendedLeagueStartTicks == startTime.Ticks;

        /// <summary>Start score and end, in UTC ticks, of the league in which others find the player:
        /// also of one that a won level has just entered.</summary>
        public (int StartScore, long End) LeagueForOthers =>
            IsRequestedLeagueForAutoAttend() && GetForestLeagueContentsCycleTime(Now, out _, out var end)
                ? (forestLeagueData.autoAttendedStartScore, GameTimeManager.ToUtc(end.Ticks))
                : (forestLeagueData.startScore, forestLeagueData.forestLeagueLastCycleEndUtcTicks);

        /// <summary>True if the player can enter the present league, and there is a connection to find rivals.</summary>
        public bool CanEnterNewForestLeague() => ContestManager.IsConnected && IsNewForestLeagueOpen();
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>Start of the league that these notes are about. The notes begin anew if the player has entered another league,
    /// perhaps on another computer.</summary>
    public long forestLeagueNoted;
    public bool forestLeagueIsShownTooltip;
    public int forestLeagueLastPopupShownRanking = -1;

    /// <summary>IDs of the competitors after the last won level, from the first place to the player's;
    /// empty once the player knows who has passed since.</summary>
    public List<string?> forestLeagueOrder = [];

    /// <summary>True if the news after the last won level have named a rival close behind.
    /// The news after the next level then leave this out.</summary>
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
