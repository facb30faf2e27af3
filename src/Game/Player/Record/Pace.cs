namespace Fernwick;

/// How much time somebody has for the fair: what lasts for days asks for as much. It is looked at when such a thing begins, and nothing changes
/// on the way.
public static class Pace
{
    /// Levels that were won in the four days of the last parade, or already in those of this one.
    public static int GetPace(this PlayerRecord record) => Math.Max(record.lastParadeWinCount, record.paradeWinCount);

    /// In the middle of the last three parades: a few days away, or one long evening, say nothing about the next two weeks.
    public static int GetUsualPace(PlayerRecord record) => record.earlierParadeWinCounts is [var first, var second]
        ? Math.Clamp(record.GetPace(), Math.Min(first, second), Math.Max(first, second)) : record.GetPace();

    /// No parade has passed since the first visit, or since a long absence.
    public static bool IsNew(PlayerRecord record) => record.lastParadeWinCount == 0;

    /// So often each level usually counts for missions, with winning streaks and hard ones. Of old saves nothing else is known.
    const double UsualRate = 1.8;

    /// Only on the road do hard levels and winning streaks count more: behind its last level, as many wins bring so much of that.
    public const double PartBehindRoad = 0.65;

    /// The rows for those who win least are made for so many levels.
    const int LeastPace = 12;

    const int MostPercent = 400;

    /// The level counts so often for missions.
    public static void CountWin(PlayerRecord record, int missionRate)
    {
        record.paradeWinCount++;
        record.paradeMissionCount += missionRate;
    }

    /// The next four days begin.
    public static void BeginParade(PlayerRecord record)
    {
        if (!IsNew(record) || record.earlierParadeWinCounts.Count > 0)
            record.earlierParadeWinCounts = [.. record.earlierParadeWinCounts.TakeLast(1), record.lastParadeWinCount];
        (record.lastParadeWinCount, record.paradeWinCount) = (record.paradeWinCount, 0);
        (record.lastParadeMissionCount, record.paradeMissionCount) = (record.paradeMissionCount, 0);
    }

    /// For some days more. Who begins something with the last levels plays for most of it without them.
    public static bool HasRoadAhead(PlayerRecord record) =>
        !LevelFiles.IsOverAllLevel(record.levelGroupID, record.level + record.GetPace(), record.useReleaseLevel);

    /// How often a level of this player counts. What it did on the road says nothing about the days behind it.
    static double GetMissionRate(PlayerRecord record)
    {
        var rate = record.lastParadeWinCount == 0 ? 1
            : record.lastParadeMissionCount == 0 ? UsualRate : (double)record.lastParadeMissionCount / record.lastParadeWinCount;
        return HasRoadAhead(record) ? rate : Math.Min(rate, UsualRate * PartBehindRoad);
    }

    /// How much a mission for a day asks for, in percent of its row, which a usual player fulfils with so many levels that count once: as much as so
    /// many of the next ones bring, with their colours, their difficulty and the streak. A hard one among them usually brings half of it at most.
    public static int GetSizeForDay(PlayerRecord record, MissionData row, double levelsOfRow, int levels)
    {
        if (!HasRoadAhead(record)) return ToPercent(GetMissionRate(record));
        var streak = record.GetWinStreakCountForData(LevelCategory.MAIN);
        int[] rates = [.. Enumerable.Range(0, levels).Select(i =>
            LevelFiles.GetRateFor(record.levelGroupID, record.level + i, row) * DataManager.I.GetRewardRateOfStreak(streak + i))];
        return ToPercent(Math.Max(rates.Sum(), rates.Max() * 2) / levelsOfRow);
    }

    /// And missions for some days, whose row is for those who win so many levels on the road: they take everybody about as long.
    public static int GetSizeForDays(PlayerRecord record, int winCount) =>
        ToPercent(record.GetPace() * GetMissionRate(record) / (Math.Max(winCount, LeastPace) * UsualRate), HasRoadAhead(record) ? 1 : PartBehindRoad);

    /// What begins on its last evening asks for half of that at most, and for less without the winning streak that it reckons with.
    public static int GetSizeForEvening(PlayerRecord record, int size)
    {
        var rate = DataManager.I.GetRewardRateOfStreak(record.GetWinStreakCountForData(LevelCategory.MAIN));
        return Math.Max(1, (int)(GetMostForEvening(size) * Math.Min(1, rate / GetMissionRate(record))));
    }

    public static int GetMostForEvening(int size) => (size == 0 ? 100 : size) / 2;

    static int ToPercent(double size, double least = 1) => (int)(100 * Math.Clamp(size, least, MostPercent / 100.0));

    /// Each row is for those who have won so many levels: of all that the player has reached, those that ask for the most.
    public static T[] ForPaceOf<T>(this IEnumerable<T> rows, PlayerRecord record, Func<T, int> winCount) =>
        rows.ForPace(record.GetPace(), winCount);

    public static T[] ForPace<T>(this IEnumerable<T> rows, double pace, Func<T, int> winCount) =>
        rows.Where(row => winCount(row) <= pace).GroupBy(winCount).MaxBy(static pace => pace.Key)?.ToArray() ?? [];
}
