namespace Fernwick;

/// The line of sendings that a record comes from, newest last. It tells which of two records is newer; no clock does.
public sealed partial class PlayerRecord
{
    const int LongestLine = 100;

    /// The last one of a run of the game.
    public sealed class Sending
    {
        [Field(0)] public string run = "";
        [Field(1)] public int number;
    }

    /// Whether this record comes from the other's last sending. What was never sent is known to all.
    public bool Knows(PlayerRecord other) =>
        other.line.Count == 0 || line.Exists(sending => sending.run == other.line[^1].run && sending.number >= other.line[^1].number);

    /// Each run once, with its higher number.
    public static List<Sending> Join(List<Sending> line, params List<Sending> newer)
    {
        var joined = line.ToList();
        foreach (var sending in newer)
        {
            var known = joined.Find(other => other.run == sending.run)?.number ?? 0;
            joined.RemoveAll(other => other.run == sending.run);
            joined.Add(new() { run = sending.run, number = Math.Max(sending.number, known) });
        }
        return [.. joined.TakeLast(LongestLine)];
    }

    /// Level, then island, then deeds.
    public (int, int, int) HowFar => (level, mergeData.currentEpisodeID, deeds);
}
