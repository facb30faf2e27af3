namespace Fernwick;

public sealed partial class PlayerView
{
    /// <summary>True while the player can build something on the island, so that energy is of use.</summary>
    public bool IsBuildingIsland => IsOpenContents(ContentsOpenType.Merge) && !Episodes.CheckComplete(Record.mergeData);

    /// <summary>True if the letters in the inbox can be exchanged for energy: their lives or tickets are of no use now, because the player has no
    /// room for them, or levels cost nothing.</summary>
    public bool CanSwapLetters(LevelFare fare) => !fare.HasRoom(this) && IsOpenContents(ContentsOpenType.Merge);

    /// <summary>True if all islands of this version are built, and none of them is being built again.</summary>
    public bool HasBuiltAllIslands => !Record.HasIslandToBuild;

    /// <summary>True if all islands are built, and no old one was begun again since the last one was finished.</summary>
    public bool HasBuiltLastIsland => HasBuiltAllIslands && !Record.IsBuildingAgain;

    public bool IsIslandClear(int id) => id < FarthestEpisodeID
        || id == FarthestEpisodeID && (Record.IsBuildingAgain || Episodes.CheckComplete(Record.mergeData));
}
