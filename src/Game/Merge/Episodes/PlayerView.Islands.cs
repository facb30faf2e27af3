namespace Fernwick;

public sealed partial class PlayerView
{
    /// Energy has a use.
    public bool IsBuildingIsland => IsOpenContents(ContentsOpenType.Merge) && !Episodes.CheckComplete(Record.mergeData);

    /// What can't be taken out of the inbox now is worth some energy, as soon as there are islands.
    public bool CanSwapLetters(LevelFare fare) => !fare.HasRoom(this) && IsOpenContents(ContentsOpenType.Merge);

    /// Of those that this version has, and none is being built once more.
    public bool HasBuiltAllIslands => !Record.HasIslandToBuild;

    /// The last one stands for the first time.
    public bool HasBuiltLastIsland => HasBuiltAllIslands && !Record.IsBuildingAgain;

    public bool IsIslandClear(int id) => id < FarthestEpisodeID
        || id == FarthestEpisodeID && (Record.IsBuildingAgain || Episodes.CheckComplete(Record.mergeData));
}
