namespace Fernwick;

/// Shows the number of the level.
public sealed class UIInGameLevelInfo : Component
{
    Text _levelText = null!;

    public void SetInfo() => _levelText.Value = World.Get<InGameManager>().StartInfo.Title;
}
