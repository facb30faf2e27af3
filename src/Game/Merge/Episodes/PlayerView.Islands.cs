namespace Fernwick;

public sealed partial class PlayerView
{
    public bool IsIslandClear(int id) => id < CurrentEpisodeID || id == CurrentEpisodeID && Episodes.CheckComplete(Record.mergeData);
}
