namespace Fernwick;

public sealed class ParadeProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        ParadeRules.IsNeverEndingParadeOn(player) && player.Record.paradeMission is { ID: not 0 } mission ? State.Of(mission) : null;

    public override bool IsIntroduced(PlayerView player) => IsKnown(ContentsOpenType.NeverEndingParade) || !UIParadeIcon.IsParadeNew(player);

    /// Wagons take many levels.
    public override bool IsAskedFor => false;

    public override long GetEndTicks(PlayerView player) => ParadeRules.GetNeverEndingParadeEndTicks(player);
}
