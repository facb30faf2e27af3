namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// The race: who first clears a number of levels.
    public sealed class PonyRaceData
    {
        [Field(1)] public long raceStartTicks;
        [Field(2)] public int winnersStreak;
        [Field(3)] public int accumulatedAttendedCount;
        [Field(4)] public PonyRaceSequence sequence;
        [Field(5)] public List<Competitor> competitorList = [];
        [Field(6)] public long lastUpdateTicks;
        [Field(7)] public int startLevel;
        [Field(8)] public int currentLevel;
        [Field(9)] public bool isRewarded;
        [Field(10)] public List<long> rewardedDateList = [];
        [Field(11)] public int cycleAttendedCount;
        [Field(12)] public int startedArenaPlayCount;
        [Field(13)] public int ponyRaceWinCount;

        /// In this race. They give the others time.
        [Field(14)] public int lostTries;

        /// Since the last first place.
        [Field(15)] public int racesWithoutVictory;

        /// How strong the others are: see Company.
        [Field(18)] public int company;

        /// By how much that has changed after the last race.
        [Field(19)] public int companyChange;

        /// So many levels it took when it began; 0 for one of before that was noted.
        [Field(2330)] public int way;

        /// Of those.
        const int FirstWay = 10;

        static ConstData Constants => ConstDataManager.I.Data;

        /// One that began when races were longer goes on at the same part of the way, for everybody in it.
        public void FitWay(int arenaPlayCount)
        {
            var (before, now) = (way > 0 ? way : FirstWay, Constants.ponyRaceObjectiveCount);
            way = now;
            if (before == now || sequence != PonyRaceSequence.IsPlaying) return;
            startLevel += FindSurplus(currentLevel - startLevel + arenaPlayCount - startedArenaPlayCount);
            foreach (var racer in GetCompetitorList() ?? [])
            {
                racer.startLevel += FindSurplus(racer.currentLevel - racer.startLevel + racer.currentAllStarPlayCount - racer.startAllStarPlayCount);
                racer.gainToCome = 0;
            }

            int FindSurplus(int steps) => steps - steps * now / before;
        }

        /// Each competitor once, as long as enough remain, and no more than fit in beside the player.
        public List<Competitor>? GetCompetitorList() =>
            Competitors.Tidy(competitorList, Constants.ponyRaceParticipationMin, Constants.ponyRaceParticipationMax, ContestManager.SortPonyRace);

        /// After the end of a race.
        public void ResetRace()
        {
            (startLevel, currentLevel, startedArenaPlayCount, lostTries) = (0, 0, 0, 0);
            competitorList = [];
            sequence = PonyRaceSequence.None;
            var race = accumulatedAttendedCount;
            Global.ChangeNotes(notes => notes.BeginPonyRace(race));
        }
    }

    public sealed partial class ContestData
    {
        [Field(4)] public PonyRaceData ponyRaceData = new();

        public bool HasPonyRaceCompetitors() => ponyRaceData.GetCompetitorList() is { Count: > 0 };
        public bool IsReadyToStartPonyRace() => !HasNickName() || ponyRaceData.sequence == PonyRaceSequence.None;
        public bool IsPlayingPonyRace() => HasNickName() && ponyRaceData.sequence == PonyRaceSequence.IsPlaying;
        public bool IsRunningLevelPonyRace() => ponyRaceData.currentLevel - ponyRaceData.startLevel < Constants.ponyRaceObjectiveCount;

        /// Levels that were cleared since its start, those of the arena too.
        public int GetPonyRaceTotalClearCount() =>
            ponyRaceData.currentLevel - ponyRaceData.startLevel + totalAllStarArenaPlayCount - ponyRaceData.startedArenaPlayCount;

        public bool IsPonyRaceClearFirstLevel() => GetPonyRaceTotalClearCount() > 0;
        public bool IsOverLevelPonyRace() => GetPonyRaceTotalClearCount() >= Constants.ponyRaceObjectiveCount;

        /// Whether so many others have arrived that no reward is left.
        public bool DidNotReachTargetRankingPonyRace() =>
            (ponyRaceData.GetCompetitorList() ?? []).Count(competitor => competitor.IsOverLevelPonyRace()) >= Constants.ponyRaceTargetRanking;

        public bool IsEndedPonyRace() => IsOverLevelPonyRace() || DidNotReachTargetRankingPonyRace();

        public Competitor CreateMyData() => new()
        {
            deviceID = ContestManager.DeviceID,
            nickName = nickName,
            startLevel = ponyRaceData.startLevel,
            currentLevel = ponyRaceData.currentLevel,
            lastUpdateTicks = ponyRaceData.lastUpdateTicks,
            startAllStarPlayCount = ponyRaceData.startedArenaPlayCount,
            currentAllStarPlayCount = totalAllStarArenaPlayCount,
            recentLevelClearTime = recentLevelClearTime,
        };

        /// From 1.
        public int CalculatePonyRaceRanking() => Competitors.RankOf(CreateMyData(), ponyRaceData.GetCompetitorList(), ContestManager.SortPonyRace);

        public static bool GetPonyRaceContentsCycleTime(DateTime targetTime, out DateTime startTime, out DateTime endTime)
        {
            var (cycle, start, length) = GameBuild.IsReleaseModeMultiPlay()
                ? (Constants.ponyRaceContentsCycle, Constants.ponyRaceContentsStartTimeInMinutes, Constants.ponyRaceContentsLengthInMinutes)
                : (Constants.ponyRaceDevContentsCycle, Constants.ponyRaceDevContentsStartTimeInMinutes, Constants.ponyRaceDevContentsLengthInMinutes);
            return GameTimeManager.IsInContentsCycle(targetTime, cycle, start, length, out startTime, out endTime);
        }

        public static DateTime GetNextPonyRaceStart(DateTime time) => GameBuild.IsReleaseModeMultiPlay()
            ? GameTimeManager.FindNextContentsCycle(time, Constants.ponyRaceContentsCycle, Constants.ponyRaceContentsStartTimeInMinutes)
            : GameTimeManager.FindNextContentsCycle(time, Constants.ponyRaceDevContentsCycle, Constants.ponyRaceDevContentsStartTimeInMinutes);

        /// Several races in each window.
        public bool IsNewPonyRaceOpen() => GetPonyRaceContentsCycleTime(Now, out var startTime, out _)
            && !(ponyRaceData.raceStartTicks == startTime.Ticks && ponyRaceData.cycleAttendedCount >= Constants.ponyRaceParticipationCap);
    }
}

public sealed partial class PlayerNotes
{
    /// Which of the player's races was last looked at here; another computer may have begun the next one.
    public int ponyRaceNoted;
    public bool ponyRaceIsShownTooltip;
    public long ponyRaceLastServerSyncTicks;
    public int ponyRaceLastShownRanking;
    public int ponyRaceLastAccumulatedAttendCountForAction = -1;
    public bool afterPonyRaceEndedFetch;
    public List<RaceLastRecord> ponyRaceRecordList = [];

    internal void BeginPonyRace(int race) => (ponyRaceNoted, ponyRaceRecordList, ponyRaceIsShownTooltip, ponyRaceLastShownRanking,
        afterPonyRaceEndedFetch) = (race, [], false, -1, false);

    public sealed class RaceLastRecord
    {
        public string deviceID = "";
        public int lastLevel;
    }
}
