namespace Fernwick;

/// The player takes part, and has nothing won yet: here is whom to pass first, and how far it went before.
public sealed class UIForestLeaguePlay : AUIForestLeagueTable
{
    Text _txtBest = null!;

    public override PopupID PopupID => PopupID.ForestLeaguePlay;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        var best = Global.Player!.Contests.forestLeagueData.GetBestRank();
        _txtBest.Value = best > 0 ? StringDataManager.I.GetString("league.best", best) : "";
    }
}
