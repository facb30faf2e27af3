namespace Balance;

/// Levels get their moves in games with other seeds than those that are measured. Otherwise each level would look as good as its luck in these games.
static class Seeds
{
    const ulong FirstMeasured = 1UL << 48;

    public static ulong Fitted(ulong number) => number;
    public static ulong Measured(ulong number) => FirstMeasured + number;
}
