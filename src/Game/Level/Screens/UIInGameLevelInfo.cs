namespace Fernwick;

/// The number of the level as the player counts.
public sealed class UIInGameLevelInfo : Component
{
    Text _levelText = null!;

    public void SetInfo() => _levelText.Value = StringDataManager.I.GetString("common.title_level", World.Get<InGameManager>().StartInfo.ShownLevel);
}
