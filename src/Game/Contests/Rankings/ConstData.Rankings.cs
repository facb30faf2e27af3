namespace Fernwick;

public sealed partial class ConstData
{
    public int maxRankingGap;
    public int worldRankingParticipationMax;
    public int countryRankingParticipationMax;
    public float globalRankingBackgroundFetchTimeInSeconds;
}
