namespace Fernwick;

public sealed class ParadeProgress : ALevelProgress
{
    /// A wagon is nearly full when no more than one in so many is missing.
    const int PartOfRest = 5;

    public override State? Of(PlayerView player) =>
        ParadeRules.IsNeverEndingParadeOn(player) && player.Record.paradeMission is { ID: not 0 } mission ? State.Of(mission) : null;

    public override bool IsIntroduced(PlayerView player) => HasMet(player);
    static bool HasMet(PlayerView player) => IsKnown(ContentsOpenType.NeverEndingParade) || !UIParadeIcon.IsParadeNew(player);

    /// Levels bring the wagon in front nearer, as the player knows.
    public static bool IsPlayedFor(PlayerView player) => ParadeRules.IsNeverEndingParadeOn(player) && ParadeRules.HasWagonToPlayFor(player)
        && !ParadeRules.HasEarnedWagon(player) && HasMet(player);

    /// A won level has opened it.
    public static bool HasOpenedWagon(PlayerView before, PlayerView after) => IsPlayedFor(before) && ParadeRules.HasEarnedWagon(after);

    /// Wagons take many levels.
    public override bool IsAskedFor => false;

    /// A wagon that is nearly full is urgent on the last day: tomorrow it would be gone.
    public override State? AheadOf(PlayerView player)
    {
        if (base.AheadOf(player) is not { } state) return null;
        var missing = state.Goal - state.Value;
        return missing > Math.Max(1, state.Goal / PartOfRest) || GetEndTicks(player) > GameTimeManager.UtcNow.AddDays(1).Ticks ? state
            : state with { Urgency = Urgency.EndsToday, Words = StringDataManager.I.GetString("ahead.parade_soon", missing) };
    }

    public override long GetEndTicks(PlayerView player) => ParadeRules.GetNeverEndingParadeEndTicks(player);
}
