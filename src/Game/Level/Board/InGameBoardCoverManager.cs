namespace Fernwick;

/// <summary>Dims the board while the player decides whether to continue, or everything around the board while a booster is aimed.</summary>
public sealed class InGameBoardCoverManager : Component
{
    Node _baseCover = null!, _surroundings = null!;

    /// <summary>`isHighlighted`: true to dim everything around the board.</summary>
    public void Highlight(bool isHighlighted) => _surroundings.Active = isHighlighted;

    public bool IsShown => _baseCover.Active;
    public void ShowCover(bool show) => _baseCover.Active = show;
}
