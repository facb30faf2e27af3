using Fernwick;

namespace Balance;

/// How many tries careless players need until the level is won, each a little easier than the one before.
sealed class Tries
{
    public const int Many = 12;
    const double MostStuck = 0.05;

    readonly int[] counts;

    public Tries(InGameLevelData_Editor level, int number, int players) => counts = HeadlessGame.PlayAll(HeadlessGame.Beginner, players,
        (game, player) =>
    {
        var count = 1;
        while (count <= Many && game.Play(level, (ulong)player << 32 | (uint)count, Play.StartOf(number, count - 1)).Result != ResultID.Clear)
            count++;
        return count;
    });

    public double Average => counts.Average();

    /// Those who need more than many.
    public double Stuck => counts.Count(static count => count > Many) / (double)counts.Length;
    public bool IsWall => Stuck > MostStuck;
}
