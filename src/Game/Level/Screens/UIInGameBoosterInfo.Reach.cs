namespace Fernwick;

/// <summary>Finds out whether the player's boosters can still reach all goals.</summary>
public sealed partial class UIInGameBoosterInfo
{
    /// <summary>An element that counts for a goal, the hits that it needs, and the rows and columns where it can be hit. `hitsByBall`: how many of
    /// its hits one bowling ball can bring.</summary>
    sealed class Target(AElement? element, GoalInfo goal, int hits, int hitsByBall = 1)
    {
        public AElement? Element => element;
        public GoalInfo Goal => goal;
        public int Rows { get; private set; }
        public int Columns { get; private set; }

        public void LieIn(Coord coord) => (Rows, Columns) = (Rows | 1 << coord.y, Columns | 1 << coord.x);
        public int CountHitsAfter(int row, int columns) =>
            Math.Max(0, hits - (Rows >> row & 1) - BitOperations.PopCount((uint)(Columns & columns)) * hitsByBall);
    }

    static readonly int[] _aimedBoosterIDs = [BoosterIDs.Dart, BoosterIDs.PartyBlower, BoosterIDs.Bowling];

    /// <summary>Returns the player's boosters if they can win the level without a move; none if they are not enough.</summary>
    public List<int> FindLastHope() => CanBoostersWin ? [.. _aimedBoosterIDs.Where(IsAtHand)] : [];

    /// <summary>Returns the booster to use next: a dart if darts are enough, or else the one that hits most.
    /// 0 if all together are not enough.</summary>
    public int FindNextOfLastHope() => !CanBoostersWin ? 0
        : CountHits(FindTargets()) <= CountAtHand(BoosterIDs.Dart) ? BoosterIDs.Dart : FindForLast();

    /// <summary>Returns the booster that hits most goals. Sinkers can't be hit: for them, a bowling ball clears the way best.</summary>
    int FindForLast() => FindForGoals() is > 0 and var best ? best : Array.FindLast(_aimedBoosterIDs, IsAtHand);

    /// <summary>True if the player's boosters can win the level without a move. False if a goal of type `AllInView` is at 0 but still open: more of
    /// its elements may appear after the next move, and boosters can't hit them before.</summary>
    bool CanBoostersWin => IsInReach() && !_level.GoalManager.GoalInfos.Exists(goal =>
        goal is { enabled: true, remainingCount: 0, goalType: GoalType.AllInView } && _level.GoalManager.HasGoalGenerator(goal.ID));

    public void Press(int boosterID) => GetBoosterButton(boosterID)?.Press();

    /// <summary>Returns true if the player's boosters and this number of moves can reach all goals. Boosters can't reach elements that are not on the
    /// board yet. Sinkers count as reachable by boosters only if `moves` is 0.</summary>
    bool IsInReach(int moves = 0)
    {
        var (targets, goals) = (FindTargets(withSinkers: moves == 0), _level.GoalManager.OpenGoals);
        var (blowers, balls) = (CountAtHand(BoosterIDs.PartyBlower), CountAtHand(BoosterIDs.Bowling));
        // One party blower clears the best row. Each further one counts as a single hit, like a dart.
        var others = CountAtHand(BoosterIDs.Dart) + Math.Max(0, blowers - 1);
        var unreached = goals.Sum(goal => Math.Max(0, goal.remainingCount - targets.Count(target => target.Goal == goal)));
        // Most cases are clear without looking at rows and columns.
        if (IsEnough(CountHits(targets) - balls)) return true;
        var most = others + Math.Min(1, blowers) * Board.WidthMax + balls * Board.HeightMax + moves * MostForMove;
        if (goals.Sum(static goal => goal.remainingCount) > most) return false;
        for (var row = blowers > 0 ? 0 : Board.HeightMax; row <= Board.HeightMax; row++)
            if (IsEnough(CountHitsAfterBalls(targets, row, balls))) return true;
        return false;

        bool IsEnough(int hits) => Math.Max(0, hits - others) + unreached <= moves * MostForMove;
    }

    /// <summary>Returns the hits that are missing after this row and the best columns were hit, one column for each ball.
    /// A ball that hits a single thing counts like a dart.</summary>
    int CountHitsAfterBalls(List<Target> targets, int row, int balls)
    {
        var (columns, hits) = (0, CountHits(targets, row));
        for (; balls > 0; balls--)
        {
            var (next, left) = (columns, hits);
            for (var column = 0; column < Board.WidthMax; column++)
                if (CountHits(targets, row, columns | 1 << column) is var count && count < left) (next, left) = (columns | 1 << column, count);
            if (hits - left < 2) break;
            (columns, hits) = (next, left);
        }
        return hits - balls;
    }

    /// <summary>Returns the hits that are missing for all goals after this row and these columns were hit.</summary>
    int CountHits(List<Target> targets, int row = Board.HeightMax, int columns = 0) =>
        _level.GoalManager.OpenGoals.Sum(goal => targets.Where(target => target.Goal == goal)
            .Select(target => target.CountHitsAfter(row, columns)).Order().Take(goal.remainingCount).Sum());

    int CountAtHand(int boosterID)
    {
        if (!IsAtHand(boosterID)) return 0;
        var booster = _level.BoosterManager.GetBoosterInfo(boosterID);
        return Math.Max(1, booster.count + (booster.hasFree ? 1 : 0) + (booster.hasTimeBased ? 1 : 0));
    }

    List<Target> FindTargets(bool withSinkers = true)
    {
        List<Target> targets = [];
        foreach (var cell in _level.Board.CellsInView)
        {
            if (withSinkers && cell.BaseElement?.IsValidSink() is true) AddSinker(cell.BaseElement, cell);
            if (!_level.Board.IsValidBoosterHit(cell.Coord)) continue;
            Add(cell.CoverElement, cell.Coord);
            Add(cell.BaseElement, cell.Coord);
        }
        return targets;

        // A sinker leaves the board once everything below it is gone. Other sinkers below it leave by themselves.
        void AddSinker(AElement sinker, BoardCell cell)
        {
            if (FindGoal(sinker) is not { } goal || cell.CoverElement?.IsValidHold() is true) return;
            if (targets.Exists(target => target.Element == sinker)) return;
            List<BoardCell> way = [];
            for (var next = cell.Receiver; next is not null; next = next.Receiver) if (next.BaseElement?.IsValidSink() is false) way.Add(next);
            if (!way.TrueForAll(below => _level.Board.IsValidBoosterHit(below.Coord))) return;
            var target = new Target(sinker, goal, way.Sum(below => _level.GoalManager.CountHitsLeft(below.BaseElement!)), way.Count);
            foreach (var below in way) target.LieIn(below.Coord);
            targets.Add(target);
        }

        void Add(AElement? element, Coord coord)
        {
            if (element is null || FindGoal(element) is not { } goal) return;
            if (targets.Find(each => each.Element == element) is not { } target)
            {
                // Some elements count several times for their goal, once for each hit.
                var count = FindMissing(element.ID, element.GroupGoalID) is not null ? element.GetRemainGoalCount() : goal.remainingCount;
                targets.Add(target = new(element, goal, count > 1 ? 1 : _level.GoalManager.CountHitsLeft(element)));
                for (; count > 1; count--) targets.Add(new(null, goal, 1));
            }
            target.LieIn(coord);
        }
    }
}
