namespace Balance;

/// Seeds of games. The number of moves of a level is fitted in some games, and its difficulty measured in others: measured in the same
/// games, each level would look as good as its luck in them.
static class Seeds
{
    const ulong FirstMeasured = 1UL << 48;

    public static ulong Fitted(ulong number) => number;
    public static ulong Measured(ulong number) => FirstMeasured + number;
}
