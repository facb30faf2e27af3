namespace Balance;

/// How often a level should be won, in parts of 1, by a player who plans no further than the next move.
readonly record struct Band(double Aim)
{
    const int Introduction = 10;
    const double Width = 0.12;

    /// Ten levels rise from easy to hard, fall back, and rise to very hard.
    static readonly double[] saw = [0.95, 0.9, 0.84, 0.75, 0.5, 0.9, 0.84, 0.78, 0.68, 0.3];

    /// How much harder the last levels are than the first.
    const double Slope = 0.1 / 120;

    public double Least => Aim - Width;
    public double Most => Aim > 0.85 ? 1 : Aim + Width;

    public static Band Of(int level) => new(level <= Introduction ? 0.95 : saw[(level - 1) % 10] - level * Slope);
    public bool Holds(double won) => won >= Least && won <= Most;

    /// Who taps anywhere must win clearly less often.
    public static bool IsSkill(double won, double wonByLuck) => wonByLuck < won * 0.75;
}
