namespace Fernwick;

/// <summary>Shows the number of the level.</summary>
public sealed class UIInGameLevelInfo : Component
{
    Text _levelText = null!;

    public void SetInfo() => _levelText.Value = World.Get<InGameManager>().StartInfo.Title;
}
