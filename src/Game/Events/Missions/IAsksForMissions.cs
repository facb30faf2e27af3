namespace Fernwick;

/// An event that tells which missions it has, so that other events can choose different ones.
public interface IAsksForMissions
{
    /// Returns the current missions, and then the next ones as far as they are certain.
    IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record);
}
