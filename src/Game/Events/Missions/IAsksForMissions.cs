namespace Fernwick;

/// <summary>An event that tells which missions it has, so that other events can choose different ones.</summary>
public interface IAsksForMissions
{
    /// <summary>Returns the current missions, and then the next ones as far as they are certain.</summary>
    IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record);
}
