namespace Fernwick;

public sealed class ParadeProgress : ALevelProgress
{
    /// So much is missing at most where a wagon is nearly full.
    const int PartOfRest = 5;

    public override State? Of(PlayerView player) =>
        ParadeRules.IsNeverEndingParadeOn(player) && player.Record.paradeMission is { ID: not 0 } mission ? State.Of(mission) : null;

    public override bool IsIntroduced(PlayerView player) => IsKnown(ContentsOpenType.NeverEndingParade) || !UIParadeIcon.IsParadeNew(player);

    /// Wagons take many levels.
    public override bool IsAskedFor => false;

    /// What is nearly done and would be gone tomorrow is worth more than a word.
    public override State? AheadOf(PlayerView player) => base.AheadOf(player) is { IsDone: false } state
        && state.Goal - state.Value <= Math.Max(1, state.Goal / PartOfRest) && GetEndTicks(player) <= GameTimeManager.UtcNow.AddDays(1).Ticks
            ? state with { IsUrgent = true, Words = StringDataManager.I.GetString("ahead.parade_today", state.Goal - state.Value) }
            : base.AheadOf(player);

    public override long GetEndTicks(PlayerView player) => ParadeRules.GetNeverEndingParadeEndTicks(player);
}
