namespace Fernwick;

/// <summary>Fetches the rankings at each arrival, and now and then while the fair is open, so that the player needn't wait for them.</summary>
public sealed class RankingStep : ALobbyStep
{
    protected override void OnEnable() => StartRoutine(ProcessRenew());

    public override IEnumerator<Wait> Prepare()
    {
        Global.ContestManager.RenewRankings(FetchData.InTheFair);
        yield break;
    }

    static IEnumerator<Wait> ProcessRenew()
    {
        while (true)
        {
            yield return Wait.Seconds(ConstDataManager.I.Data.globalRankingBackgroundFetchTimeInSeconds);
            Global.ContestManager.RenewRankings(FetchData.InTheFair with { LifeTimeInSeconds = 0 });
        }
    }
}
