namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// UIDs of the last finished missions whose popups have opened by themselves.
    public List<uint> toldMissionUIDs = [];
}
