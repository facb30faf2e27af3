namespace Fernwick;

/// Base of the requests to a protocol. Each protocol extends it by its own RequestParam.
public class ARequestParam
{
    /// `AProtocol.Request` sets `userID` and `ticks`.
    public string userID = "";
    public long ticks;
}

/// Base of a protocol's answers. Each protocol extends it by its own ResponseParam.
public class AResponseParam
{
    public long ticks;
    public ProtocolErrorCode errorCode;

    /// The player's record after the change; null if screens needn't know it.
    public PlayerRecord? record;

    /// False if the change may stay in memory until the next one that is saved, or until the game ends.
    public bool canSaveRecord = true;

    /// True for errors that callers can't deal with.
    public bool IsFault => errorCode >= ProtocolErrorCode.Fail;
}

/// An answer without values of its own, such as an error.
public sealed class ResponseParam_Empty : AResponseParam;
