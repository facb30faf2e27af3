namespace Fernwick;

/// <summary>For developers, in the menu: the chance that firecrackers point at blockers, the last recorded move,
/// and a button for the next scenery.</summary>
public sealed class UIInGameOptionTools : Component
{
    Text _currPULDBTPText = null!, _currAddPULDBTPText = null!, _snapshotBackupText = null!;

    protected override void OnEnable()
    {
        var logic = World.Get<InGameManager>().Logic;
        var chance = logic.Difficulty.PowerUpLineDirBlockerTargetPermyriad;
        _currPULDBTPText.Value = $"Curr PULDBTP : {chance}";
        _currAddPULDBTPText.Value = $"Curr AddPULDBTP : {logic.PowerUps.GetAdjustedPowerUpLineDirBlockerTargetPermyriad() - chance}";
        _snapshotBackupText.Value = logic.LastSnapshotMoveCount is { } moves ? $"Move : {moves}" : "None";
    }

    void OnBtnShiftBackground() => World.Get<InGameManager>().BgManager.ShowNext();
}
