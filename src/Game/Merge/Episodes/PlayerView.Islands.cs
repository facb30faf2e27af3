namespace Fernwick;

public sealed partial class PlayerView
{
    /// Energy has a use.
    public bool IsBuildingIsland => IsOpenContents(ContentsOpenType.Merge) && !IsIslandClear(CurrentEpisodeID);

    /// Of those that this version has.
    public bool HasBuiltAllIslands => !Record.NeedsEnergy;

    public bool IsIslandClear(int id) => id < CurrentEpisodeID || id == CurrentEpisodeID && Episodes.CheckComplete(Record.mergeData);
}
