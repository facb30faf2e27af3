namespace Fernwick;

/// <summary>A page from which the player can go to the merge board.</summary>
public interface IWayToMerge
{
    bool CanGoToMerge { get; }
    void GoToMerge();
}
