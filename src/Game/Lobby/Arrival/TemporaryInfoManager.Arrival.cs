namespace Fernwick;

public sealed partial class TemporaryInfoManager
{
    /// Says which level the last end of the game broke off, and what that cost. Null once the player has read it.
    public Protocol_GetPlayerRecord.ResponseParam? brokenOff;

    /// `signs`: names of the signs on each rope of the fair, from top to bottom. `dayOfSigns`: the day on which they got these places.
    public readonly Dictionary<string, List<string>> signs = [];
    public int dayOfSigns;
}
