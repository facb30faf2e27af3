namespace Balance;

/// <summary>Counts the days on which an event has something to do for a player, in each run of the event.</summary>
sealed class EventDays
{
    sealed class Run(long start, int firstDay, int firstWins)
    {
        public readonly long Start = start;
        public readonly int FirstDay = firstDay;
        public readonly int FirstWins = firstWins;
        public int LastDay, DoneDay = -1, Parts, Wins;
        public int Days => LastDay - FirstDay + 1;
        public int PlayedDays => DoneDay < 0 ? Days : Math.Min(Days, DoneDay - FirstDay + 1);
    }

    readonly List<Run> _runs = [];

    /// <summary>Notes the state of an event on a day. `wins`: levels won until then. `parts`: finished parts of the event, such as its missions or
    /// wagons. `start`: a number that differs for each run; 0 if no run goes on.</summary>
    public void Note(int day, int wins, long start, bool isDone, int parts)
    {
        if (start == 0) return;
        if (_runs.Count == 0 || _runs[^1].Start != start)
        {
            // The first day of a new run doesn't count for the run before.
            if (_runs is [.., var last]) last.LastDay = Math.Max(last.FirstDay, Math.Min(last.LastDay, day - 1));
            _runs.Add(new(start, day, wins));
        }
        (_runs[^1].LastDay, _runs[^1].Parts) = (day, parts);
        if (isDone && _runs[^1].DoneDay < 0) (_runs[^1].DoneDay, _runs[^1].Wins) = (day, wins - _runs[^1].FirstWins);
    }

    /// <summary>All runs but the last, which may still go on.</summary>
    IEnumerable<Run> EndedRuns => _runs.SkipLast(1);

    public double Count => EndedRuns.Count();
    public double Done => EndedRuns.Count(static run => run.DoneDay >= 0);
    public double Days => EndedRuns.Sum(static run => run.Days);
    public double PlayedDays => EndedRuns.Sum(static run => run.PlayedDays);
    public double Parts => EndedRuns.Sum(static run => run.Parts);

    /// <summary>Levels won in the runs that were finished.</summary>
    public double Wins => EndedRuns.Sum(static run => run.Wins);
}
