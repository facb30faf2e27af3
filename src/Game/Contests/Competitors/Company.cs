namespace Fernwick;

/// How strong those are whom the player meets in league, race and arena, in steps: each contest remembers how its last ones have ended.
public static class Company
{
    public const int Strongest = 3;

    /// One step stronger after a first place, one weaker after a place behind the middle.
    public static int After(int company, int rank, int places) =>
        Math.Clamp(rank == ContestManager.WINNER_RANK ? company + 1 : 2 * rank > places + 1 ? company - 1 : company, 0, Strongest);
}
