namespace Fernwick;

/// An event whose missions others know of: what begins meanwhile asks for something else.
public interface IAsksForMissions
{
    /// What the player does for it now, and then what it asks for after that, as far as it is certain.
    IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record);
}
