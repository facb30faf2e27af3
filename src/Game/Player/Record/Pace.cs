namespace Fernwick;

/// How much time somebody has for the fair: what lasts for days asks for as much. It is looked at when such a thing begins, and nothing changes
/// on the way.
public static class Pace
{
    /// Levels that were won in the four days of the last parade, or already in those of this one.
    public static int GetPace(this PlayerRecord record) => Math.Max(record.lastParadeWinCount, record.paradeWinCount);

    /// The next four days begin.
    public static void BeginParade(PlayerRecord record) => (record.lastParadeWinCount, record.paradeWinCount) = (record.paradeWinCount, 0);

    /// Each row is for those who have won so many levels: of all that the player has reached, those that ask for the most.
    public static T[] ForPaceOf<T>(this IEnumerable<T> rows, PlayerRecord record, Func<T, int> winCount) =>
        rows.Where(row => winCount(row) <= record.GetPace()).GroupBy(winCount).MaxBy(static pace => pace.Key)?.ToArray() ?? [];
}
