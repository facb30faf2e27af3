namespace Fernwick;

public sealed partial class ServerUserData
{
    /// Where the player stands in the three contests. Without a nickname nobody takes part.
    public sealed partial class AsyncMultiPlayData
    {
        [FireStoreField(0)] public string? nickName;
        [FireStoreField(1)] public int nickNameEditCount;
        [FireStoreField(2)] public string? deviceID;
        [FireStoreField(3)] public ForestLeagueData forestLeagueData = new();
        [FireStoreField(4)] public PonyRaceData ponyRaceData = new();
        [FireStoreField(6)] public AllStarArenaData allStarData = new();
        [FireStoreField(100)] public int totalAllStarArenaPlayCount;
        [FireStoreField(101)] public long recentLevelClearTime;
        [FireStoreField(102)] public long installedTicks;
        [FireStoreField(103)] public int mainLevelMaxWinStreakCount;
        [FireStoreField(104)] public int firstTryClearCount;
        [FireStoreField(105)] public int bingoClearCount;
        [FireStoreField(106)] public int grandCarnivalClearCount;

        public bool HasNickName() => !string.IsNullOrEmpty(nickName);
        public bool IsReadyToStartForestLeague() => !HasNickName() || forestLeagueData.sequence == ForestLeagueSequence.None;
        public bool IsPlayingForestLeague() => HasNickName() && forestLeagueData.sequence == ForestLeagueSequence.IsPlaying;
        public bool IsPlayingPonyRace() => HasNickName() && ponyRaceData.sequence == PonyRaceSequence.IsPlaying;
        public bool IsPlayingAllStarArena() => HasNickName() && allStarData.sequence == AllStarArenaSequence.IsPlaying;

        /// Notes whether a level is played within a league.
        public void UpdateLastLeaguePlayState() =>
            forestLeagueData.lastLeaguePlayState = forestLeagueData.sequence == ForestLeagueSequence.IsPlaying && IsRunningTimeForestLeague(MultiPlayManager.SyncedNow);

        /// Both ends belong to the league; the end of the arena doesn't belong to it.
        public bool IsRunningTimeForestLeague(DateTime time) => forestLeagueData.leagueStartTimeTick <= time.Ticks && time.Ticks <= forestLeagueData.leagueEndTimeTick;
        public bool IsRunningTimeAllStarArena(DateTime time) => allStarData.arenaStartTimeTick <= time.Ticks && time.Ticks < allStarData.arenaEndTimeTick;
        public static List<ServerUserInfo.MultiPlayUserInfo> ConvertMultiPlayCompetitorDataToInfo(List<MultiPlayUserData> competitors) => competitors.ConvertAll(competitor =>
        {
            var info = new ServerUserInfo.MultiPlayUserInfo();
            info.SetInfo(competitor);
            return info;
        });

        public bool IsEndedAllStarArena() => !IsRunningTimeAllStarArena(MultiPlayManager.SyncedUtcNow);

        public bool IsRunningLevelPonyRace() => ponyRaceData.currentLevel - ponyRaceData.startLevel < ConstDataManager.I.Data.ponyRaceObjectiveCount;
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
            ForgetWhatWasShown(user =>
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
            ForgetWhatWasShown(user => user.afterPonyRaceEndedFetch = false);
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
            ForgetWhatWasShown(user => (user.allStarArenaOnceAnimation, user.allStarArenaLastShownRanking) = (false, -1));
        }
    }

    /// The next contest is shown from its beginning.
    internal static void ForgetWhatWasShown(Action<UserInfo> forget)
    {
        if (UserLocalInfoManager.I?.GetUserInfo() is not { } user) return;
        forget(user);
        UserLocalInfoManager.I.SaveUserInfo();
    }
}
