namespace Fernwick;

/// <summary>The states of a record that were sent to the server, newest last.
/// They tell which of two records is newer, without any clock: see docs/server.md.</summary>
public sealed partial class PlayerRecord
{
    const int LongestLine = 100;

    /// <summary>The last state that one run of the game has sent.</summary>
    public sealed class Sending
    {
        [Field(0)] public string run = "";
        [Field(1)] public int number;
    }

    /// <summary>States that one run of the game has sent to a record that was replaced: those after `known`, up to `number`.</summary>
    public sealed class Replaced
    {
        [Field(0)] public string run = "";
        [Field(1)] public int number;
        [Field(2)] public int known;
    }

    /// <summary>Sent states of the records that this one has replaced.
    /// A computer that still has one of them tells the player that it was replaced.</summary>
    [Field(2063)] public List<Replaced> laidAside = [];

    public bool HasLeftBehind(PlayerRecord other) => other.line.Count > 0 && other.line[^1] is var last
        && laidAside.Exists(sending => sending.run == last.run && last.number > sending.known && last.number <= sending.number);

    /// <summary>Notes that this record has replaced the other one, for computers that have one of its `states`.</summary>
    public void LeaveBehind(PlayerRecord other, IEnumerable<Sending> states)
    {
        // Also note the records that `other` had replaced. This record may continue the first states of a run.
        var left = other.laidAside.Concat(states.Select(static sending => new Replaced { run = sending.run, number = sending.number }))
            .Select(sending => new Replaced { run = sending.run, number = sending.number, known = Math.Max(sending.known, KnownOf(sending.run)) })
            .Where(static sending => sending.known < sending.number).ToList();
        laidAside = [.. laidAside.Concat(left).TakeLast(LongestLine)];
        line = Join(other.line, line);
    }

    int KnownOf(string run) => line.Find(own => own.run == run)?.number ?? 0;

    /// <summary>Returns whether this record comes from the last state that the other one has sent. True if the other one has sent nothing.</summary>
    public bool Knows(PlayerRecord other) =>
        other.line.Count == 0 || line.Exists(sending => sending.run == other.line[^1].run && sending.number >= other.line[^1].number);

    /// <summary>Joins two lists of states. Each run is there once, with its highest number.</summary>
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

    /// <summary>Progress by which two games are compared: level, then island, then deeds.</summary>
    public (int, int, int) HowFar => (level, FarthestEpisodeID, deeds);
}
