namespace Fernwick;

/// Makes the moves of a level that plays by itself.
public abstract class AAuto_InGame_AI : AAuto
{
    /// The kind of player, as it stands in play logs.
    public abstract int Version { get; }

    /// At each start of a level.
    public abstract void Init(AAutoConfig? config);

    protected override void OnAwake() => World.Set(this);

    protected override void OnDestroy()
    {
        if (World.Find<AAuto_InGame_AI>() == this) World.Set<AAuto_InGame_AI>(null);
        base.OnDestroy();
    }
}

/// Taps any cell in each frame. Most taps are none, and cost nothing.
public sealed class Auto_InGame_RandomTouch : AAuto_InGame_AI
{
    public override int Version => 1;
    public override void Init(AAutoConfig? config) { }

    protected override void OnUpdate()
    {
        if (InGameManager.I is not { State: InGameState.Play } manager) return;
        var cells = manager.Board.CellsInView;
        manager.InputController.Touch_NormalMode(cells[World.Random.Range(0, cells.Count)].Coord);
    }
}
