namespace Fernwick;

public sealed partial class PlayerRecord
{
    public sealed partial class ContestData
    {
        static ConstData Constants => ConstDataManager.I.Data;
        static DateTime Now => ContestManager.SyncedNow;

        /// Of those that are won against others.
        public int CountVictories() => forestLeagueData.leagueWinCount + ponyRaceData.ponyRaceWinCount + allStarData.arenaWinCount;
    }
}
