namespace Fernwick;

/// <summary>Levels that a player wins during a parade (four days).
/// Events of several days set the size of their missions by this number, once, when they begin.</summary>
public static class Pace
{
    /// <summary>Returns the levels that were won during the last parade, or during this one if that is more already.</summary>
    public static int GetPace(this PlayerRecord record) => Math.Max(record.lastParadeWinCount, record.paradeWinCount);

    /// <summary>Returns the levels won in the middle one of the last three parades, so that a few days away, or
    /// one long evening, change little.</summary>
    public static int GetUsualPace(PlayerRecord record) => record.earlierParadeWinCounts is [var first, var second]
        ? Math.Clamp(record.GetPace(), Math.Min(first, second), Math.Max(first, second)) : record.GetPace();

    /// <summary>Returns whether the player's pace is unknown: the player is new, or won no level during the last parade.</summary>
    public static bool IsNew(PlayerRecord record) => record.lastParadeWinCount == 0;

    /// <summary>Usual factor by which a level counts for missions, with winning streaks and hard levels.
    /// Used for old saves, which don't contain the player's own number.</summary>
    const double UsualRate = 1.8;

    /// <summary>After the last main level, a win brings only this part of the usual progress,
    /// because hard levels and winning streaks don't count more there.</summary>
    public const double PartBehindRoad = 0.65;

    /// <summary>Lowest `winCount` that `GetSizeForDays` uses. Rows for the least active players say 0,
    /// but their missions are made for this number of wins.</summary>
    const int LeastPace = 12;

    const int MostPercent = 400;

    /// <summary>Called for every win. `missionRate`: how many times the level counted for missions.</summary>
    public static void CountWin(PlayerRecord record, int missionRate)
    {
        record.paradeWinCount++;
        record.paradeMissionCount += missionRate;
    }

    /// <summary>Called when a new parade begins.</summary>
    public static void BeginParade(PlayerRecord record)
    {
        if (!IsNew(record) || record.earlierParadeWinCounts.Count > 0)
            record.earlierParadeWinCounts = [.. record.earlierParadeWinCounts.TakeLast(1), record.lastParadeWinCount];
        (record.lastParadeWinCount, record.paradeWinCount) = (record.paradeWinCount, 0);
        (record.lastParadeMissionCount, record.paradeMissionCount) = (record.paradeMissionCount, 0);
    }

    /// <summary>Returns whether enough main levels are left for another parade. If not, the player spends most of an event without them.</summary>
    public static bool HasRoadAhead(PlayerRecord record) =>
        !LevelFiles.IsOverAllLevel(record.levelGroupID, record.level + record.GetPace(), record.useReleaseLevel);

    /// <summary>Returns how many times a level of this player counts for missions, on average.
    /// The value is limited if too few main levels are left: see `PartBehindRoad`.</summary>
    static double GetMissionRate(PlayerRecord record)
    {
        var rate = record.lastParadeWinCount == 0 ? 1
            : record.lastParadeMissionCount == 0 ? UsualRate : (double)record.lastParadeMissionCount / record.lastParadeWinCount;
        return HasRoadAhead(record) ? rate : Math.Min(rate, UsualRate * PartBehindRoad);
    }

    /// <summary>Returns the size of a mission for one day, in percent of the count in its row. The mission takes about `levels` levels, and at least
    /// two. `levelsOfRow`: levels that the full count takes if each level counts once.</summary>
    public static int GetSizeForDay(PlayerRecord record, MissionData row, double levelsOfRow, int levels)
    {
        if (!HasRoadAhead(record)) return ToPercent(GetMissionRate(record));
        var streak = record.GetWinStreakCountForData(LevelCategory.Main);
        int[] rates = [.. Enumerable.Range(0, levels).Select(i =>
            LevelFiles.GetRateFor(record.levelGroupID, record.level + i, row) * DataManager.I.GetRewardRateOfStreak(streak + i))];
        return ToPercent(Math.Max(rates.Sum(), rates.Max() * 2) / levelsOfRow);
    }

    /// <summary>Returns the size of a mission for several days, in percent of its row. It grows with the levels that the player wins, so that all
    /// players need about the same time. `winCount`: wins during a parade for which the row is made.</summary>
    public static int GetSizeForDays(PlayerRecord record, int winCount) =>
        ToPercent(record.GetPace() * GetMissionRate(record) / (Math.Max(winCount, LeastPace) * UsualRate), HasRoadAhead(record) ? 1 : PartBehindRoad);

    /// <summary>Returns the size of a mission that begins on its last evening:
    /// at most half of `size`, and less if the player's winning streak is now shorter than usual.</summary>
    public static int GetSizeForEvening(PlayerRecord record, int size)
    {
        var rate = DataManager.I.GetRewardRateOfStreak(record.GetWinStreakCountForData(LevelCategory.Main));
        return Math.Max(1, (int)(GetMostForEvening(size) * Math.Min(1, rate / GetMissionRate(record))));
    }

    public static int GetMostForEvening(int size) => (size == 0 ? 100 : size) / 2;

    static int ToPercent(double size, double least = 1) => (int)(100 * Math.Clamp(size, least, MostPercent / 100.0));

    /// <summary>Returns the rows for the player's pace: those with the highest `winCount` that the player reaches.
    /// `winCount`: wins during a parade for which a row is made.</summary>
    public static T[] ForPaceOf<T>(this IEnumerable<T> rows, PlayerRecord record, Func<T, int> winCount) =>
        rows.ForPace(record.GetPace(), winCount);

    public static T[] ForPace<T>(this IEnumerable<T> rows, double pace, Func<T, int> winCount) =>
        rows.Where(row => winCount(row) <= pace).GroupBy(winCount).MaxBy(static pace => pace.Key)?.ToArray() ?? [];
}
