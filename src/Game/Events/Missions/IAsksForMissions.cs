namespace Fernwick;

/// An event whose missions others know of: what begins meanwhile asks for something else.
public interface IAsksForMissions
{
    /// What the player does for it now, and what it asks for next, as far as that is certain.
    IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record);
}
