namespace Balance;

/// <summary>Seeds of games. A level's number of moves is fitted in some games (`Fitted`), and its difficulty measured in others (`Measured`). In the
/// same games, the level would always seem to fit.</summary>
static class Seeds
{
    const ulong FirstMeasured = 1UL << 48;

    public static ulong Fitted(ulong number) => number;
    public static ulong Measured(ulong number) => FirstMeasured + number;
}
