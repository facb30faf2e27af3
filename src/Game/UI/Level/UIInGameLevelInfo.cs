namespace Fernwick;

/// The number of the level as the player counts.
public sealed class UIInGameLevelInfo : Component
{
    Text _levelText = null!;

    public void SetInfo()
    {
        var info = World.Get<InGameManager>().StartInfo;
        _levelText.Value = StringDataManager.I.GetString("common.title_level", info.releaseLevel == 0 ? info.fileLevelID : info.releaseLevel);
    }
}
