namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// The last missions that were done and whose popup has opened by itself for that.
    public List<uint> toldMissionUIDs = [];
}
