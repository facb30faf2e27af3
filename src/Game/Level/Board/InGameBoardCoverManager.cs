namespace Fernwick;

/// Dims the board while the player decides whether to go on, or what lies round it while a booster is aimed.
public sealed class InGameBoardCoverManager : Component
{
    Node _baseCover = null!, _surroundings = null!;

    /// The board alone stands in the light.
    public void Highlight(bool isHighlighted) => _surroundings.Active = isHighlighted;

    public bool IsShown => _baseCover.Active;
    public void ShowCover(bool show) => _baseCover.Active = show;
}
