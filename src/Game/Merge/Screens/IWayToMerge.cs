namespace Fernwick;

/// A page from which the player can go to the merge board.
public interface IWayToMerge
{
    bool CanGoToMerge { get; }
    void GoToMerge();
}
