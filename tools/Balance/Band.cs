using System.Globalization;
using Engine;
using Fernwick;

namespace Balance;

/// How often a level should be won, in parts of 1, by a player who plans no further than the next move. curve.txt says it for each.
readonly record struct Band(double Aim)
{
    const double Width = 0.12, Hard = 0.6, VeryHard = 0.45;

    static readonly double[] aims = ReadCurve();

    public double Least => Aim - Width;
    public double Most => Aim > 0.85 ? 1 : Aim + Width;

    /// What the player is told before the level.
    public DisplayDifficultyType Shown =>
        Aim > Hard ? DisplayDifficultyType.Normal : Aim > VeryHard ? DisplayDifficultyType.Hard : DisplayDifficultyType.VeryHard;

    /// Beyond the end of the road, the last ten levels stand for those to come.
    public static Band Of(int level) => new(aims[level <= aims.Length ? level - 1 : aims.Length - 10 + (level - 1) % 10]);
    public bool Holds(double won) => won >= Least && won <= Most;

    /// Who taps anywhere must win clearly less often.
    public static bool IsSkill(double won, double wonByLuck) => wonByLuck < won * 0.75;

    static double[] ReadCurve() =>
    [
        .. File.ReadLines(Path.Combine(Path.GetDirectoryName(Content.Folder)!, "tools/Balance/curve.txt"))
            .Where(static line => line.Contains(':'))
            .SelectMany(static line => line.Split(':')[1].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            .Select(static percent => int.Parse(percent, CultureInfo.InvariantCulture) / 100.0),
    ];
}
