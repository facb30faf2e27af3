namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int worldRankingLastShownRanking = -1;
    public long worldRankingLastServerSyncTicks;
    public int countryRankingLastShownRanking = -1;
    public long countryRankingLastServerSyncTicks;
}
