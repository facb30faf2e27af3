namespace Balance;

/// Moves are chosen in games that are never measured, else each level would look as good as its luck in those.
static class Seeds
{
    const ulong FirstMeasured = 1UL << 48;

    public static ulong Fitted(ulong number) => number;
    public static ulong Measured(ulong number) => FirstMeasured + number;
}
