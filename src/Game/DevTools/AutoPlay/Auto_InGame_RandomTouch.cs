namespace Fernwick;

/// <summary>Taps a random cell in each frame. Most taps do nothing, and cost no move.</summary>
public sealed class Auto_InGame_RandomTouch : AAutoPlayer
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
