namespace Fernwick;

public sealed partial class ServerUserData
{
    public sealed class AsyncMultiPlayData : AAsyncMultiPlay<MultiPlayUserData>
    {
        [FireStoreField(3)] public ForestLeagueData forestLeagueData = new();
        [FireStoreField(4)] public PonyRaceData ponyRaceData = new();
        [FireStoreField(6)] public AllStarArenaData allStarData = new();

        private protected override AForestLeague<MultiPlayUserData> League => forestLeagueData;
        private protected override APonyRace<MultiPlayUserData> Race => ponyRaceData;
        private protected override AAllStarArena<MultiPlayUserData> Arena => allStarData;

        /// Notes whether a level is played within a league.
        public void UpdateLastLeaguePlayState() =>
            forestLeagueData.lastLeaguePlayState = forestLeagueData.sequence == ForestLeagueSequence.IsPlaying && IsRunningTimeForestLeague(MultiPlayManager.SyncedNow);

        public static List<ServerUserInfo.MultiPlayUserInfo> ConvertMultiPlayCompetitorDataToInfo(List<MultiPlayUserData> competitors) => competitors.ConvertAll(competitor =>
        {
            var info = new ServerUserInfo.MultiPlayUserInfo();
            info.SetInfo(competitor);
            return info;
        });
    }

    public sealed class ForestLeagueData : AForestLeague<MultiPlayUserData>
    {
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
                (user.forestLeagueLastShownRanking, user.forestLeagueLastPopupShownRanking) = (-1, -1);
                user.forestLeagueLastServerSyncResult = true;
            });
        }
    }

    public sealed class PonyRaceData : APonyRace<MultiPlayUserData>
    {
        /// After the end of a race.
        public void ResetRace()
        {
            (startLevel, currentLevel, startedArenaPlayCount) = (0, 0, 0);
            competitorList = [];
            sequence = PonyRaceSequence.None;
            Global.ChangeUserInfo(user => user.afterPonyRaceEndedFetch = false);
        }
    }

    public sealed class AllStarArenaData : AAllStarArena<MultiPlayUserData>
    {
        /// After the end of an arena.
        public void ResetArena()
        {
            (prevTrophy, currentTrophy) = (currentTrophy, 0);
            prevArenaCompetitorIDList = [.. (GetCompetitorList() ?? []).Select(competitor => competitor.deviceID ?? "")];
            competitorList = [];
            sequence = AllStarArenaSequence.None;
            Global.ChangeUserInfo(user => (user.allStarArenaOnceAnimation, user.allStarArenaLastShownRanking) = (false, -1));
        }
    }
}
