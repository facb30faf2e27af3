namespace Fernwick;

/// Dims the board while the player decides whether to go on.
public sealed class InGameBoardCoverManager : Component
{
    Node _baseCover = null!;

    public void ShowCover(bool show, bool isOverlay)
    {
        _baseCover.Active = show;
        _baseCover.SetLayer(isOverlay ? Common.LAYER_OVERUI : Common.LAYER_DEFAULT);
    }
}
