namespace Fernwick;

/// <summary>The standings of a player without a star, with the best place of earlier leagues.</summary>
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
