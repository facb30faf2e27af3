namespace Fernwick;

/// For developers: the file of the level, the difficulty with which it began, and the one in force.
public sealed class UIInGameTryDifficultyInfo : Component
{
    (int Group, int Level, int Start, int Current) _shown;

    protected override void OnLateUpdate()
    {
        if (InGameManager.I is not { StartInfo: var start } level) return;
        var info = (start.fileLevelGroupID, start.fileLevelID, level.Logic.StartDifficultyID, level.Logic.GetCurrTryDifficultyID());
        if (info == _shown) return;
        _shown = info;
        Get<Text>()!.Value = $"{_shown.Group}/{_shown.Level}  {_shown.Start} > {_shown.Current}";
    }
}
