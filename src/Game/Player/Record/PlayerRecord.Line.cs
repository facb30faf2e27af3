namespace Fernwick;

/// The line of sendings that a record comes from, newest last. It tells which of two records is newer; no clock does.
public sealed partial class PlayerRecord
{
    const int LongestLine = 100, MostLaidAside = 10;

    /// The last one of a run of the game.
    public sealed class Sending
    {
        [Field(0)] public string run = "";
        [Field(1)] public int number;
    }

    /// The last sendings of games that this one has left behind: the computers that still play them tell of it, too.
    [Field(2063)] public List<Sending> laidAside = [];

    public bool HasLeftBehind(PlayerRecord other) =>
        other.line.Count > 0 && laidAside.Exists(sending => (sending.run, sending.number) == (other.line[^1].run, other.line[^1].number));

    /// Both games are one from now on.
    public void LeaveBehind(PlayerRecord other)
    {
        // What the other one has left behind may go on in this one.
        var left = other.laidAside.Where(sending => !line.Exists(own => own.run == sending.run && own.number >= sending.number));
        laidAside = [.. laidAside.Concat(left).Concat(other.line.TakeLast(1)).TakeLast(MostLaidAside)];
        line = Join(other.line, line);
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
    public (int, int, int) HowFar => (level, FarthestEpisodeID, deeds);
}
