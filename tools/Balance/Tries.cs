using Fernwick;

namespace Balance;

/// How many tries a kind of player needs until the level is won, each a little easier than the one before.
sealed class Tries
{
    public const int Many = 12;
    const double MostStuck = 0.05;

    /// A few unlucky players make no wall: then so many times more are asked.
    const int LookCloser = 4;

    readonly int[] counts;

    public Tries(InGameLevelData_Editor level, int number, string player, int players)
    {
        counts = Count(0, players);
        if (IsWall(Stuck)) counts = [.. counts, .. Count(players, players * LookCloser)];

        int[] Count(int from, int count) => HeadlessGame.PlayAll(player, count, (game, each) =>
        {
            var tries = 1;
            while (tries <= Many && game.Play(level, Seeds.Measured((ulong)(from + each) << 8 | (uint)tries), Play.StartOf(number, tries - 1)).Result
                != ResultID.Clear) tries++;
            return tries;
        });
    }

    public double Average => counts.Average();
    public double WonAtOnce => PartOf(static count => count == 1);

    /// Those who need more than many.
    public double Stuck => PartOf(static count => count > Many);
    public static bool IsWall(double stuck) => stuck > MostStuck;

    double PartOf(Predicate<int> are) => counts.Count(count => are(count)) / (double)counts.Length;
}
