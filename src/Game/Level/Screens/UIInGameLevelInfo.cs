namespace Fernwick;

/// The number of the level as the player counts.
public sealed class UIInGameLevelInfo : Component
{
    Text _levelText = null!;

    public void SetInfo() => _levelText.Value = World.Get<InGameManager>().StartInfo.Title;
}
