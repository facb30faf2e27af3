namespace Fernwick;

public sealed partial class ServerUserInfo
{
    public sealed class ForestLeagueInfo : AForestLeague<MultiPlayUserInfo>
    {
        public int GetTotalScore() => currentScore - startScore;
    }

    public sealed class PonyRaceInfo : APonyRace<MultiPlayUserInfo>;
    public sealed class AllStarArenaInfo : AAllStarArena<MultiPlayUserInfo>;

    /// One who competes.
    public class MultiPlayUserInfo : ServerUserData.MultiPlayUserData
    {
        public int fakeTargetProgress { get => fakeTargetLevel; set => fakeTargetLevel = value; }

        /// Levels of the arena count in the race.
        public int GetPonyRaceCurrentLevel() => currentLevel + currentAllStarPlayCount - startAllStarPlayCount;
        public int GetPonyRacePlayLevel() => Math.Min(GetPonyRaceCurrentLevel() - startLevel, ConstDataManager.I.Data.ponyRaceObjectiveCount);
        public bool IsClearOrOverPonyRaceLevel() => IsOverLevelPonyRace();

        public void SetInfo(ServerUserData.MultiPlayUserData competitor) => CloudType.Fill(this, competitor);

        /// Whether it has reached the last level is asked anew each time, and so is left out.
        public ServerUserData.MultiPlayUserData ToMultiPlayUserData()
        {
            var competitor = new ServerUserData.MultiPlayUserData();
            CloudType.Fill(competitor, this);
            (competitor.isLastLevel, competitor.lockUpdate) = (false, false);
            return competitor;
        }
    }

    /// The same as the order of the race sees it.
    public sealed class PonyRaceRankingInfo : MultiPlayUserInfo
    {
        public override int GetCurrentLevel() => GetPonyRaceCurrentLevel();

        public static PonyRaceRankingInfo CreateFromMultiPlayInfo(MultiPlayUserInfo source)
        {
            var info = new PonyRaceRankingInfo();
            CloudType.Fill(info, source);
            info.userUID = null;
            return info;
        }
    }

    public sealed partial class AsyncMultiPlayInfo : AAsyncMultiPlay<MultiPlayUserInfo>
    {
        [FireStoreField(3)] public ForestLeagueInfo forestLeagueInfo = new();
        [FireStoreField(4)] public PonyRaceInfo ponyRaceInfo = new();
        [FireStoreField(6)] public AllStarArenaInfo allStarInfo = new();

        private protected override AForestLeague<MultiPlayUserInfo> League => forestLeagueInfo;
        private protected override APonyRace<MultiPlayUserInfo> Race => ponyRaceInfo;
        private protected override AAllStarArena<MultiPlayUserInfo> Arena => allStarInfo;

        static ConstData Constants => ConstDataManager.I.Data;

        internal void TidyCompetitors()
        {
            forestLeagueInfo?.GetCompetitorList();
            ponyRaceInfo?.GetCompetitorList();
            allStarInfo?.GetCompetitorList();
        }

        public ForestLeagueSequence GetForestLeagueSequence() => forestLeagueInfo.sequence;
        public PonyRaceSequence GetPonyRaceSequence() => ponyRaceInfo.sequence;
        public AllStarArenaSequence GetAllStarArenaSequence() => allStarInfo.sequence;

        public bool HasForestLeagueCompetitors() => forestLeagueInfo.GetCompetitorList() is { Count: > 0 };
        public bool HasPonyRaceCompetitors() => ponyRaceInfo.GetCompetitorList() is { Count: > 0 };
        public bool HasAllStarArenaCompetitors() => allStarInfo.GetCompetitorList() is { Count: > 0 };

        // ---- the league

        public bool IsForestLeagueClearFirstLevel() => forestLeagueInfo is { } league && league.currentScore > league.startScore;

        /// From 1.
        public int CalculateForestLeagueRanking()
        {
            var me = new MultiPlayUserInfo
            {
                startLevel = forestLeagueInfo.startLevel,
                startScore = forestLeagueInfo.startScore,
                currentLevel = forestLeagueInfo.currentLevel,
                currentScore = forestLeagueInfo.currentScore,
                lastUpdateTick = forestLeagueInfo.lastUpdateTick,
            };
            return Competitors.RankOf(me, forestLeagueInfo.GetCompetitorList(), MultiPlayManager.SortForestLeague);
        }

        public bool IsInForestLeagueRankingReward()
        {
            var rank = CalculateForestLeagueRanking();
            return DataManager.I.GetForestLeagueRankRewardList().Exists(reward => reward.rank >= rank);
        }

        // ---- the race

        /// Levels that were cleared since its start, those of the arena too.
        public int GetPonyRaceTotalClearCount() => ponyRaceInfo is not { } race ? 0 :
            race.currentLevel - race.startLevel + totalAllStarArenaPlayCount - race.startedArenaPlayCount;

        public bool IsPonyRaceClearFirstLevel() => GetPonyRaceTotalClearCount() > 0;
        public bool IsOverLevelPonyRace() => GetPonyRaceTotalClearCount() >= Constants.ponyRaceObjectiveCount;

        /// Whether so many others have arrived that no reward is left.
        public bool DidNotReachTargetRankingPonyRace() =>
            (ponyRaceInfo.GetCompetitorList() ?? []).Count(competitor => competitor.IsClearOrOverPonyRaceLevel()) >= Constants.ponyRaceTargetRanking;

        public bool IsEndedPonyRace() => IsOverLevelPonyRace() || DidNotReachTargetRankingPonyRace();

        public MultiPlayUserInfo CreateMyData() => new()
        {
            deviceID = MultiPlayManager.DeviceID,
            nickName = nickName,
            startLevel = ponyRaceInfo.startLevel,
            currentLevel = ponyRaceInfo.currentLevel,
            lastUpdateTick = ponyRaceInfo.lastUpdateTick,
            startAllStarPlayCount = ponyRaceInfo.startedArenaPlayCount,
            currentAllStarPlayCount = totalAllStarArenaPlayCount,
            recentLevelClearTime = recentLevelClearTime,
        };

        /// From 1.
        public int CalculatePonyRaceRanking() => Competitors.RankOf(PonyRaceRankingInfo.CreateFromMultiPlayInfo(CreateMyData()),
            ConvertMultiPlayCompetitorInfoToPonyRankingInfo(ponyRaceInfo.GetCompetitorList() ?? []), MultiPlayManager.SortPonyRace);

        public static List<ServerUserData.MultiPlayUserData> ConvertMultiPlayCompetitorInfoToData(List<MultiPlayUserInfo> competitors) =>
            competitors.ConvertAll(competitor => competitor.ToMultiPlayUserData());

        public static List<PonyRaceRankingInfo> ConvertMultiPlayCompetitorInfoToPonyRankingInfo(List<MultiPlayUserInfo> competitors) =>
            competitors.ConvertAll(PonyRaceRankingInfo.CreateFromMultiPlayInfo);
    }
}
