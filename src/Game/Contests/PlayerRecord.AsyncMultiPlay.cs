namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// Where the player stands in the three contests. Without a nickname nobody takes part.
    public sealed partial class AsyncMultiPlayData
    {
        [Field(0)] public string? nickName;
        [Field(1)] public int nickNameEditCount;

        /// The animal that the player has chosen, from 1 on.
        [Field(107)] public int face;
        [Field(2)] public string? deviceID;
        [Field(3)] public ForestLeagueData forestLeagueData = new();
        [Field(4)] public PonyRaceData ponyRaceData = new();
        [Field(6)] public AllStarArenaData allStarData = new();
        [Field(100)] public int totalAllStarArenaPlayCount;
        [Field(101)] public long recentLevelClearTime;
        [Field(102)] public long installedTicks;
        [Field(103)] public int mainLevelMaxWinStreakCount;
        [Field(104)] public int firstTryClearCount;
        [Field(105)] public int bingoClearCount;
        [Field(106)] public int grandCarnivalClearCount;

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
