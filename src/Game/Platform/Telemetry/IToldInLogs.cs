namespace Fernwick;

/// An event that tells each log how the player stands in it.
public interface IToldInLogs
{
    void Describe(PlayerView player, PlayData log);
}
