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

        /// The names that screens have for them.
        public ForestLeagueData forestLeagueInfo => forestLeagueData;
        public PonyRaceData ponyRaceInfo => ponyRaceData;
        public AllStarArenaData allStarInfo => allStarData;

        static ConstData Constants => ConstDataManager.I.Data;
        static DateTime Now => MultiPlayManager.SyncedNow;

        public bool HasNickName() => !string.IsNullOrEmpty(nickName);

        internal void TidyCompetitors()
        {
            forestLeagueData.GetCompetitorList();
            ponyRaceData.GetCompetitorList();
            allStarData.GetCompetitorList();
        }
    }
}
