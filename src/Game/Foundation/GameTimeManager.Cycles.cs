namespace Fernwick;

public sealed partial class GameTimeManager
{
    /// <summary>Finds the time window that contains `targetTime`. Windows begin some minutes after the start of a cycle, and may reach into the next
    /// cycle. `cycleFlag`: 1 for days, 2 for weeks from Monday on, 3 for months. Months don't begin on the 1st, but on the day of `targetTime` and on
    /// the same day one month earlier.</summary>
    public static bool IsInContentsCycle(DateTime targetTime, int cycleFlag, int[] contentsCycleStartInMinutes, int[] contentCycleLengthInMinutes,
        out DateTime startTime, out DateTime endTime)
    {
        foreach (var cycle in CyclesAround(targetTime, cycleFlag))
        {
            for (var i = 0; i < contentsCycleStartInMinutes.Length; i++)
            {
                startTime = cycle.AddMinutes(contentsCycleStartInMinutes[i]);
                endTime = startTime.AddMinutes(contentCycleLengthInMinutes[i]);
                if (startTime <= targetTime && targetTime <= endTime) return true;
            }
        }
        (startTime, endTime) = (default, default);
        return false;
    }

    /// <summary>Returns the start of the next window after this time.</summary>
    public static DateTime FindNextContentsCycle(DateTime time, int cycleFlag, int[] contentsCycleStartInMinutes) =>
        (from days in new[] { 0, 1, 7 }
         from cycle in CyclesAround(time.AddDays(days), cycleFlag)
         from minutes in contentsCycleStartInMinutes
         let start = cycle.AddMinutes(minutes)
         where start > time
         select start).DefaultIfEmpty(time).Min();

    static DateTime[] CyclesAround(DateTime time, int cycleFlag) => cycleFlag switch
    {
        1 => [time.Date, time.Date.AddDays(-1)],
        2 => [WeekOf(time), WeekOf(time).AddDays(-7)],
        3 => [time.Date.AddMonths(-1), time.Date],
        _ => [],
    };

    /// <summary>Returns the Monday of the week. For a Sunday, that is the next day.</summary>
    static DateTime WeekOf(DateTime time) => time.Date.AddDays(1 - (int)time.DayOfWeek);
}
