using Fernwick;

namespace Balance;

/// <summary>One game of a level, with its state after each move.</summary>
sealed class Course
{
    /// <summary>Part of the goals, from 0 to 1, that is left when the end of the level begins. These last goals can take many moves.</summary>
    const double LastPart = 0.2;

    /// <summary>State after each move. `Goals`: part of the goals that is left, from 1 to 0. `Work`: work that the remaining blockers make.</summary>
    readonly List<(double Goals, int Work)> _left = [];

    /// <summary>Moves until the win; `int.MaxValue` for a lost game.</summary>
    public int Moves { get; private set; } = int.MaxValue;

    public static Course Of(HeadlessGame game, InGameLevelData_Editor level, ulong seed, InGameStartInfo start)
    {
        var course = new Course();
        game.Start(level, seed, start);
        var goals = game.Manager.GoalManager;
        var firstCounts = new double[goals.GoalInfos.Count];
        bool isOpen;
        do
        {
            isOpen = game.Step();
            for (var i = 0; i < firstCounts.Length; i++) firstCounts[i] = Math.Max(firstCounts[i], goals.GoalInfos[i].remainingCount);
            var now = (goals.GoalInfos.Select((goal, i) => goal.remainingCount / Math.Max(1, firstCounts[i])).Average(), goals.RemainBlockerScore);
            if (course._left.Count <= goals.ElapsedMoveCount) course._left.Add(now);
            else course._left[^1] = now;
        }
        while (isOpen);
        if (game.Manager.ResultID == ResultID.Clear) course.Moves = goals.ElapsedMoveCount;
        return course;
    }

    /// <summary>Returns the part of the first moves that made neither goals nor blockers fewer.</summary>
    public double WastedWithin(int moves)
    {
        var count = Math.Min(moves, _left.Count - 1);
        return Enumerable.Range(1, count)
            .Count(move => _left[move].Goals >= _left[move - 1].Goals && _left[move].Work >= _left[move - 1].Work) / (double)Math.Max(1, count);
    }

    /// <summary>Returns the part of all moves that the last fifth of the goals took.</summary>
    public double LastFifth() => 1 - _left.FindIndex(static now => now.Goals <= LastPart) / (double)(_left.Count - 1);
}
