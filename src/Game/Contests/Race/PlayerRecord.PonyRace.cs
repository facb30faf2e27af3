namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>The player's pony race: the first racer to win `ponyRaceObjectiveCount` levels wins it.</summary>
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

        /// <summary>Lost tries in this race that moved the rivals on.</summary>
        [Field(14)] public int lostTries;

        [Field(15)] public int racesWithoutVictory;

        /// <summary>Strength of the rivals: see `RivalStrength`.</summary>
        [Field(18)] public int company;

        /// <summary>Change of the rivals' strength (`company`) after the last race.</summary>
        [Field(19)] public int companyChange;

        /// <summary>Levels to the finish when this race began; 0 in old saves.</summary>
        [Field(2330)] public int way;

        const int WayInOldSaves = 10;

        static ConstData Constants => ConstDataManager.I.Data;

        /// <summary>Adapts a running race if an update has changed its length:
        /// everybody keeps their part of the way, so 5 of 10 levels become 3 of 6.</summary>
        public void FitToLength(int arenaPlayCount)
        {
            var (before, now) = (way > 0 ? way : WayInOldSaves, Constants.ponyRaceObjectiveCount);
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

        /// <summary>Returns the rivals. Removes duplicates as long as enough rivals remain, and the last ones if there are too many.</summary>
        public List<Competitor>? GetCompetitorList() =>
            Competitors.Tidy(competitorList, Constants.ponyRaceParticipationMin, Constants.ponyRaceParticipationMax, ContestManager.SortPonyRace);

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

        /// <summary>Levels won since the start of the race: main levels and rounds of the arena.</summary>
        public int GetPonyRaceTotalClearCount() =>
            ponyRaceData.currentLevel - ponyRaceData.startLevel + totalAllStarArenaPlayCount - ponyRaceData.startedArenaPlayCount;

        public bool IsPonyRaceClearFirstLevel() => GetPonyRaceTotalClearCount() > 0;
        public bool IsOverLevelPonyRace() => GetPonyRaceTotalClearCount() >= Constants.ponyRaceObjectiveCount;

        /// <summary>True once so many rivals have finished that no prize is left.</summary>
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

        /// <summary>Returns the player's place; 1 is the first.</summary>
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

        /// <summary>True during a time window in which the player has not yet begun `ponyRaceParticipationCap` races.</summary>
        public bool IsNewPonyRaceOpen() => GetPonyRaceContentsCycleTime(Now, out var startTime, out _)
            && !(ponyRaceData.raceStartTicks == startTime.Ticks && ponyRaceData.cycleAttendedCount >= Constants.ponyRaceParticipationCap);
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>Number of the race that these notes are about. The notes begin anew if the player has begun another race,
    /// perhaps on another computer.</summary>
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
