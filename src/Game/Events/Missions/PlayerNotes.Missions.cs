namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// <summary>UIDs of the last finished missions whose popups have opened by themselves.</summary>
    public List<uint> toldMissionUIDs = [];
}
