namespace Fernwick;

/// <summary>Recommends a move to the person who plays, whenever the board is at rest. Makes no move itself.</summary>
public sealed class ManualAuto_InGame_Recommend : Component
{
    /// <summary>Speed of the search, which tries moves on the board itself, as fast as the machine can.</summary>
    const float TimeScale = 100, FrameRate = 100_000;
    const int FramesForPicture = 200;

    readonly MoveFinder _moveFinder = null!;
    readonly Node _cursor = null!;

    protected override void OnCreate()
    {
        World.Scenes.Keep(Node);
        StartRoutine(ProcessUpdateCursor());
    }

    static bool IsResting(InGameManager? level) =>
        level is { State: InGameState.Play, Logic.IsAtRest: true } && level.GoalManager.HasMoveCount() && level.GoalManager.HasGoal();

    IEnumerator<Wait> ProcessUpdateCursor()
    {
        while (true)
        {
            yield return Wait.NextFrame;
            if (InGameManager.I is not { } level || !IsResting(level) || UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() > 0) continue;
            yield return Wait.For(Think(level));
            if (_moveFinder.Recommended is { } coord) _cursor.WorldPosition = level.Board.GetWorldPos(coord);
            _cursor.Active = _moveFinder.Recommended is not null;
            while (IsResting(level)) yield return Wait.NextFrame;
            _cursor.Active = false;
        }
    }

    /// <summary>Searches for the best move. Nobody can touch the board meanwhile.</summary>
    IEnumerator<Wait> Think(InGameManager level)
    {
        var (logic, clock, app) = (level.Logic, World.Clock, World.App);
        var (board, pace) = (logic.GetSnapshot(), (logic.ImpatientInput, clock.Scale, app.FrameRate, app.FramesForPicture));
        using var hold = ProgressDimmer.I.Hold(nameof(ManualAuto_InGame_Recommend));
        try
        {
            (logic.ImpatientInput, clock.Scale, app.FrameRate, app.FramesForPicture) = (false, TimeScale, FrameRate, FramesForPicture);
            logic.TestFastMove = true;
            yield return Wait.For(_moveFinder.RecommendForAgent());
        }
        finally
        {
            logic.TestFastMove = false;
            (logic.ImpatientInput, clock.Scale, app.FrameRate, app.FramesForPicture) = pace;
            // Build the board again, so that everything on it is visible after the fast moves.
            logic.SetInfo(board);
        }
    }
}
