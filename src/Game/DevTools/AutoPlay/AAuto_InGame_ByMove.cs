namespace Fernwick;

/// <summary>Makes a move whenever the board is at rest.</summary>
public abstract class AAuto_InGame_ByMove : AAutoPlayer
{
    protected InGameManager Manager { get; private set; } = null!;

    public override void Init(AAutoConfig? config) { }

    protected override void OnUpdate()
    {
        if (InGameManager.I is not { State: InGameState.Play } manager || manager.Logic.IsPlayingOrWaiting()) return;
        if (!manager.GoalManager.HasMoveCount() || !manager.GoalManager.HasGoal()) return;
        Manager = manager;
        if (FindMove() is { } move) Make(move);
    }

    protected abstract Coord? FindMove();
    protected virtual void Make(Coord move) => Manager.InputController.TouchWorld(Manager.Board.GetWorldPos(move));
}
