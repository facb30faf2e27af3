namespace Fernwick;

public sealed partial class TemporaryInfoManager
{
    /// The answer that tells of a level which the last end of the game broke off, until the player has read it.
    public Protocol_GetPlayerRecord.ResponseParam? brokenOff;

    /// The signs on each rope of the fair, from top to bottom, and the day on which they got these places.
    public readonly Dictionary<string, List<string>> signs = [];
    public int dayOfSigns;
}
