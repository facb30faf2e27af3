namespace Fernwick;

public sealed class ParadeProgress : ALevelProgress
{
    public override bool IsFor(PlayerView player, int levelCategoryID) => IsAhead(player);
    public override bool IsAhead(PlayerView player) => !ParadeRules.IsWagonForLater(player.Record, GameTimeManager.UtcNow);

    public override State? Of(PlayerView player) =>
        ParadeRules.IsNeverEndingParadeOn(player) && player.Record.paradeMission is { } mission ? State.Of(mission) : null;
}
