namespace Fernwick;

/// <summary>Restarts each level that has ended, and pays its price again.</summary>
public sealed class ManualAuto_InGame_Retry : Component
{
    protected override void OnCreate() => World.Scenes.Keep(Node);

    protected override void OnUpdate()
    {
        if (InGameManager.I is not { State: InGameState.End or InGameState.Fail } level) return;
        if (UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() == 0) return;
        PopupManager.I.ClearPopups();
        level.Restart([], null);
    }
}
