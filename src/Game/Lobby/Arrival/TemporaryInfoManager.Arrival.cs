namespace Fernwick;

public sealed partial class TemporaryInfoManager
{
    /// The answer that tells of a level which the last end of the game broke off, until the player has read it.
    public Protocol_GetPlayerRecord.ResponseParam? brokenOff;
}
