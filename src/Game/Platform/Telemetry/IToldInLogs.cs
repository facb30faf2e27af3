namespace Fernwick;

/// <summary>An event that adds the player's progress in it to each play log.</summary>
public interface IToldInLogs
{
    void Describe(PlayerView player, PlayData log);
}
