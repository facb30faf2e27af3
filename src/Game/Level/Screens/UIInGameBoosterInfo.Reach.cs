namespace Fernwick;

/// What the boosters at hand could still bring of all that is missing.
public sealed partial class UIInGameBoosterInfo
{
    /// A thing that counts for a goal, the hits it takes, and the rows and columns in which it can be struck.
    /// A ball may strike several of those that it takes.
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

    static readonly int[] _aimedBoosterIDs = [BoosterIDs.DART, BoosterIDs.PARTYBLOWER, BoosterIDs.BOWLING];

    /// Those that need no move any more, where they are enough for all that is missing.
    public List<int> FindLastHope() => IsHope ? [.. _aimedBoosterIDs.Where(IsAtHand)] : [];

    /// A dart where darts will do, or else the one that does most.
    public int FindNextOfLastHope() => !IsHope ? 0
        : CountHits(FindTargets()) <= CountAtHand(BoosterIDs.DART) ? BoosterIDs.DART : FindForLast();

    /// What only sinks is no goal to aim at: a ball makes way for it best.
    int FindForLast() => FindForGoals() is > 0 and var best ? best : Array.FindLast(_aimedBoosterIDs, IsAtHand);

    /// What has gone from the board only for now comes back with a move, and no booster can hit it before.
    bool IsHope => IsInReach() && !_level.GoalManager.GoalInfos.Exists(goal =>
        goal is { enabled: true, remainingCount: 0, goalType: GoalType.AllInView } && _level.GoalManager.HasGoalGenerator(goal.ID));

    public void Press(int boosterID) => GetBoosterButton(boosterID)?.Press();

    /// With so many moves, which may bring down what sinks, too. What is still to come is not hit by boosters.
    bool IsInReach(int moves = 0)
    {
        var (targets, goals) = (FindTargets(withSinkers: moves == 0), _level.GoalManager.OpenGoals);
        var (blowers, balls) = (CountAtHand(BoosterIDs.PARTYBLOWER), CountAtHand(BoosterIDs.BOWLING));
        // One of the blowers crosses the board where it hits most; each other one hits something, as a dart does.
        var others = CountAtHand(BoosterIDs.DART) + Math.Max(0, blowers - 1);
        var unreached = goals.Sum(goal => Math.Max(0, goal.remainingCount - targets.Count(target => target.Goal == goal)));
        // Mostly that is clear without a look at rows and columns.
        if (IsEnough(CountHits(targets) - balls)) return true;
        var most = others + Math.Min(1, blowers) * Board.WIDTH_MAX + balls * Board.HEIGHT_MAX + moves * MostForMove;
        if (goals.Sum(static goal => goal.remainingCount) > most) return false;
        for (var row = blowers > 0 ? 0 : Board.HEIGHT_MAX; row <= Board.HEIGHT_MAX; row++)
            if (IsEnough(CountHitsAfterBalls(targets, row, balls))) return true;
        return false;

        bool IsEnough(int hits) => Math.Max(0, hits - others) + unreached <= moves * MostForMove;
    }

    /// Each clears a column of its own, and leaves the others as they are. Where that strikes a single thing, it is worth a dart.
    int CountHitsAfterBalls(List<Target> targets, int row, int balls)
    {
        var (columns, hits) = (0, CountHits(targets, row));
        for (; balls > 0; balls--)
        {
            var (next, left) = (columns, hits);
            for (var column = 0; column < Board.WIDTH_MAX; column++)
                if (CountHits(targets, row, columns | 1 << column) is var count && count < left) (next, left) = (columns | 1 << column, count);
            if (hits - left < 2) break;
            (columns, hits) = (next, left);
        }
        return hits - balls;
    }

    /// For all that is missing, once this row and these columns have been struck.
    int CountHits(List<Target> targets, int row = Board.HEIGHT_MAX, int columns = 0) =>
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

        // It is there once all that lies below it is gone; what sinks there, too, makes way by itself.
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
                // Each hit on such a thing counts once more.
                var count = FindMissing(element.ID, element.GroupGoalID) is not null ? element.GetRemainGoalCount() : goal.remainingCount;
                targets.Add(target = new(element, goal, count > 1 ? 1 : _level.GoalManager.CountHitsLeft(element)));
                for (; count > 1; count--) targets.Add(new(null, goal, 1));
            }
            target.LieIn(coord);
        }
    }
}
