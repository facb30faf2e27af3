namespace Fernwick;

/// The player takes part, and has nothing won yet: here is whom to pass first.
public sealed class UIForestLeaguePlay : AUIForestLeagueTable
{
    public override PopupID PopupID => PopupID.ForestLeaguePlay;
}
