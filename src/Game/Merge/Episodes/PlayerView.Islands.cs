namespace Fernwick;

public sealed partial class PlayerView
{
    /// True while the player can build something on the island, so that energy is of use.
    public bool IsBuildingIsland => IsOpenContents(ContentsOpenType.Merge) && !Episodes.CheckComplete(Record.mergeData);

    /// True if the letters in the inbox can be exchanged for energy: their lives or tickets are of no use now, because the player has no room for
    /// them, or levels cost nothing.
    public bool CanSwapLetters(LevelFare fare) => !fare.HasRoom(this) && IsOpenContents(ContentsOpenType.Merge);

    /// True if all islands of this version are built, and none of them is being built again.
    public bool HasBuiltAllIslands => !Record.HasIslandToBuild;

    /// True if all islands are built, and no old one was begun again since the last one was finished.
    public bool HasBuiltLastIsland => HasBuiltAllIslands && !Record.IsBuildingAgain;

    public bool IsIslandClear(int id) => id < FarthestEpisodeID
        || id == FarthestEpisodeID && (Record.IsBuildingAgain || Episodes.CheckComplete(Record.mergeData));
}
