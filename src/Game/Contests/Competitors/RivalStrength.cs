namespace Fernwick;

/// <summary>Strength of the rivals in league, race and arena, from 0 to `Strongest`.
/// Each contest saves its own (`company`, `championStrength`).</summary>
public static class RivalStrength
{
    public const int Strongest = 3;

    /// <summary>Returns the strength for the next contest: one more after a first place, and one less after a place behind the middle.</summary>
    public static int After(int strength, int rank, int places) =>
        Math.Clamp(rank == ContestManager.WinnerRank ? strength + 1 : 2 * rank > places + 1 ? strength - 1 : strength, 0, Strongest);
}
