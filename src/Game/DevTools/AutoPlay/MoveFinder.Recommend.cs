namespace Fernwick;

/// <summary>Recommends a move to a person, who may make another one.</summary>
public sealed partial class MoveFinder
{
    /// <summary>Best move that was found; null during a search, and if no move is left.</summary>
    public Coord? Recommended => IsReadyToRequest && _simulationResultInfoList is [var first, ..] ? first.coord : null;

    public IEnumerator<Wait> RecommendForAgent()
    {
        var start = World.Clock.RealNow;
        Log.Info("AutoPlay", $"Recommend: Started Process. Move({Manager.GoalManager.MoveCount})");
        ReadyToRequest();
        while (IsPlaying) yield return Wait.NextFrame;
        if (_simulationResultInfoList is not { Count: > 0 } line) Log.Error("AutoPlay", "Recommend: Invalid result");
        else
        {
            Log.Info("AutoPlay", $"Recommend Coord : {line[0].coord}, ExpectGoalValue : {line[^1].goalValue}, "
                + $"MinGoalValueRate : {line.Min(static move => move.goalValueRate)}, VisitedCount : {VisitedCount}, "
                + $"ElapsedTime : {(int)(World.Clock.RealNow - start)}");
        }
    }
}
