namespace Fernwick;

/// The lists of the best are at hand when the player looks at them: they are renewed whenever the player comes in, and now and then while
/// the fair is open.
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
