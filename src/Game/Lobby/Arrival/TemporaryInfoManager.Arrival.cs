namespace Fernwick;

public sealed partial class TemporaryInfoManager
{
    /// <summary>The interrupted level that counts as lost, and what the player lost with it. Null once the player has read this.</summary>
    public Protocol_GetPlayerRecord.ResponseParam? brokenOff;

    /// <summary>`signs`: names of the signs on each rope of the fair, from top to bottom.
    /// `dayOfSigns`: the day on which they got these places.</summary>
    public readonly Dictionary<string, List<string>> signs = [];
    public int dayOfSigns;
}
