namespace Fernwick;

/// <summary>For developers: the numbers of the level's file, and those that players see. A tap copies the touched number.</summary>
public sealed class UIInGameTestLevelInfo : Component
{
    Text _fileGroupText = null!, _fileLevelText = null!, _releaseGroupText = null!, _releaseLevelText = null!;
    (int, int) _shown;

    protected override void OnLateUpdate()
    {
        if (InGameManager.I is not { StartInfo: var start } || _shown == (start.fileLevelGroupID, start.fileLevelID)) return;
        _shown = (start.fileLevelGroupID, start.fileLevelID);
        var release = DataManager.I.FindReleaseLevelDataByFileLevel(start.fileLevelGroupID, start.fileLevelID);
        (_fileGroupText.Value, _fileLevelText.Value) = ($"{start.fileLevelGroupID}", $"{start.fileLevelID}");
        (_releaseGroupText.Value, _releaseLevelText.Value) = ($"{release?.releaseGroup}", $"{release?.releaseLevel}");
        if (release is null) _releaseGroupText.Value = _releaseLevelText.Value = "-";
    }

    void OnBtnFileGroup() => Copy("FileGroup", _fileGroupText);
    void OnBtnFileLevel() => Copy("FileLevel", _fileLevelText);
    void OnBtnReleaseGroup() => Copy("ReleaseGroup", _releaseGroupText);
    void OnBtnReleaseLevel() => Copy("ReleaseLevel", _releaseLevelText);

    void Copy(string name, Text number)
    {
        World.App.Clipboard = number.Value;
        ToastManager.I.Show($"{name} {World.App.Clipboard} copied to the clipboard.");
    }
}
