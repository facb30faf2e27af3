namespace Fernwick;

public sealed class ParadeProgress : ALevelProgress
{
    /// <summary>A wagon is nearly full if the missing progress is at most the wagon's goal divided by this number.</summary>
    const int PartOfRest = 5;

    public override State? Of(PlayerView player) =>
        ParadeRules.IsNeverEndingParadeOn(player) && player.Record.paradeMission is { ID: not 0 } mission ? State.Of(mission) : null;

    public override bool IsIntroduced(PlayerView player) => HasMet(player);
    static bool HasMet(PlayerView player) => IsKnown(ContentsOpenType.NeverEndingParade) || !UIParadeIcon.IsParadeNew(player);

    /// <summary>True if levels count for the wagon in front, and the player has met the parade.</summary>
    public static bool IsPlayedFor(PlayerView player) => ParadeRules.IsNeverEndingParadeOn(player) && ParadeRules.HasWagonToPlayFor(player)
        && !ParadeRules.HasEarnedWagon(player) && HasMet(player);

    /// <summary>True if the level between these two states of the player has filled the wagon in front.</summary>
    public static bool HasOpenedWagon(PlayerView before, PlayerView after) => IsPlayedFor(before) && ParadeRules.HasEarnedWagon(after);

    /// <summary>False, because a wagon takes many levels: one lost level matters little.</summary>
    public override bool WarnsOfLoss => false;

    /// <summary>A wagon that is nearly full is urgent on the last day: tomorrow it would be gone.</summary>
    public override State? FindGoal(PlayerView player)
    {
        if (base.FindGoal(player) is not { } state) return null;
        var missing = state.Goal - state.Value;
        return missing > Math.Max(1, state.Goal / PartOfRest) || GetEndTicks(player) > GameTimeManager.UtcNow.AddDays(1).Ticks ? state
            : state with { Urgency = Urgency.EndsToday, Words = StringDataManager.I.GetString("ahead.parade_soon", missing) };
    }

    public override long GetEndTicks(PlayerView player) => ParadeRules.GetNeverEndingParadeEndTicks(player);
}
