namespace Fernwick;

/// <summary>Energy that came back while the player was away for some hours. Only the host tells of it: levels don't count for this energy.</summary>
public sealed class EnergyProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => false;
    public override State? Of(PlayerView player) => null;

    public override State? FindNewsSinceVisit(PlayerView player)
    {
        var back = Global.TemporaryInfoManager.energyBack + Refillable.Energy.CountDue(player.Record);
        if (back < IslandNewsStep.LeastEnergy || !player.IsBuildingIsland) return null;
        var count = Refillable.Energy.CountNow(player);
        return new(count, 0, Icon, Text: $"+{back}") { News = GoalTextID, Words = StringDataManager.I.GetString(GoalTextID, count) };
    }

    public override void Open() => IslandProgress.GoThere();
}
