namespace Fernwick;

/// Strength of the player's opponents in league, race and arena, from 0 to `Strongest`. Each contest remembers its own.
public static class Company
{
    public const int Strongest = 3;

    /// Returns one more after a first place, and one less after a place behind the middle.
    public static int After(int company, int rank, int places) =>
        Math.Clamp(rank == ContestManager.WinnerRank ? company + 1 : 2 * rank > places + 1 ? company - 1 : company, 0, Strongest);
}
