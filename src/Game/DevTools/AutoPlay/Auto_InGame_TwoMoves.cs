namespace Fernwick;

/// <summary>Thinks two moves ahead: tries the best-rated moves on the board, and rates the next move after each of them.</summary>
public sealed class Auto_InGame_TwoMoves : Auto_InGame_Greedy
{
    const int Ideas = 5;

    /// <summary>Factor for the worth of the second move. That worth is less certain, because other pieces may fall before the move.</summary>
    const float NextMove = 0.8f;
    const float Victory = 1000;

    Trial? _trial;

    public override int Version => 11;

    public override void Init(AAutoConfig? config)
    {
        _trial?.Keep();
        StopRoutines();
    }

    protected override void OnUpdate()
    {
        if (_trial is null) base.OnUpdate();
    }

    protected override void Make(Coord move)
    {
        var ideas = Ranked.OrderByDescending(static idea => idea.Worth).Take(Ideas).ToArray();
        if (ideas.Length == 1 || Manager.GoalManager.MoveCount == 1) base.Make(move);
        else StartRoutine(Think(ideas));
    }

    IEnumerator<Wait> Think((Coord Coord, float Worth)[] ideas)
    {
        var (best, bestWorth) = (ideas[0].Coord, float.MinValue);
        using (_trial = new(Manager))
        {
            try
            {
                foreach (var idea in ideas)
                {
                    if (!Manager.InputController.Touch_NormalMode(idea.Coord)) continue;
                    while (Manager.Logic.IsPlayingOrWaiting()) yield return Wait.NextFrame;
                    var worth = idea.Worth + (!Manager.GoalManager.HasGoal() ? Victory
                        : FindMove() is null ? 0 : NextMove * Ranked.Max(static next => next.Worth));
                    _trial.TakeBack();
                    if (worth > bestWorth) (best, bestWorth) = (idea.Coord, worth);
                }
                _trial.Keep();
            }
            finally { _trial = null; }
        }
        base.Make(best);
    }
}
