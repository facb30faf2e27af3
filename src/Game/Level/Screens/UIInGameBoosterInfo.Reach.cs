namespace Fernwick;

/// What the boosters at hand could still bring of all that is missing.
public sealed partial class UIInGameBoosterInfo
{
    /// A thing that counts for a goal, the hits it takes, and the rows and columns in which it can be struck.
    sealed class Target(AElement? element, GoalInfo goal, int hits)
    {
        public AElement? Element => element;
        public GoalInfo Goal => goal;
        public int Rows { get; private set; }
        public int Columns { get; private set; }

        public void LieIn(Coord coord) => (Rows, Columns) = (Rows | 1 << coord.y, Columns | 1 << coord.x);
        public int CountHitsAfter(int row, int column) => Math.Max(0, hits - (Rows >> row & 1) - (Columns >> column & 1));
    }

    static readonly int[] _aimedBoosterIDs = [BoosterIDs.DART, BoosterIDs.PARTYBLOWER, BoosterIDs.BOWLING];

    /// Those that need no move any more, where they are enough for all that is missing.
    public List<int> FindLastHope() => IsHope ? [.. _aimedBoosterIDs.Where(IsAtHand)] : [];

    /// A dart where darts will do, or else the one that does most.
    public int FindNextOfLastHope() => !IsHope ? 0
        : _level.GoalManager.CountHitsLeft() <= CountAtHand(BoosterIDs.DART) ? BoosterIDs.DART : FindForGoals();

    /// What has gone from the board only for now comes back with a move, and no booster can hit it before.
    bool IsHope => IsInReach() && !_level.GoalManager.GoalInfos.Exists(goal =>
        goal is { enabled: true, remainingCount: 0, goalType: GoalType.AllInView } && _level.GoalManager.HasGoalGenerator(goal.ID));

    public void Press(int boosterID) => GetBoosterButton(boosterID)?.Press();

    /// With so many moves. What only sinks, or is still to come, is not hit by boosters.
    bool IsInReach(int moves = 0)
    {
        var (targets, goals) = (FindTargets(), _level.GoalManager.OpenGoals);
        var (blowers, balls) = (CountAtHand(BoosterIDs.PARTYBLOWER), CountAtHand(BoosterIDs.BOWLING));
        // One of each crosses the board where it hits most; each other one hits something, as a dart does.
        var others = CountAtHand(BoosterIDs.DART) + Math.Max(0, blowers - 1) + Math.Max(0, balls - 1);
        var unreached = goals.Sum(goal => Math.Max(0, goal.remainingCount - targets.Count(target => target.Goal == goal)));
        var hits = int.MaxValue;
        for (var row = blowers > 0 ? 0 : Board.HEIGHT_MAX; row <= Board.HEIGHT_MAX; row++)
            for (var column = balls > 0 ? 0 : Board.WIDTH_MAX; column <= Board.WIDTH_MAX; column++)
                hits = Math.Min(hits, goals.Sum(goal => targets.Where(target => target.Goal == goal)
                    .Select(target => target.CountHitsAfter(row, column)).Order().Take(goal.remainingCount).Sum()));
        return Math.Max(0, hits - others) + unreached <= moves * MostForMove;
    }

    int CountAtHand(int boosterID)
    {
        if (!IsAtHand(boosterID)) return 0;
        var booster = _level.BoosterManager.GetBoosterInfo(boosterID);
        return Math.Max(1, booster.count + (booster.hasFree ? 1 : 0) + (booster.hasTimeBased ? 1 : 0));
    }

    List<Target> FindTargets()
    {
        List<Target> targets = [];
        foreach (var cell in _level.Board.CellsInView)
        {
            if (!_level.Board.IsValidBoosterHit(cell.Coord)) continue;
            Add(cell.CoverElement, cell.Coord);
            Add(cell.BaseElement, cell.Coord);
        }
        return targets;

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
