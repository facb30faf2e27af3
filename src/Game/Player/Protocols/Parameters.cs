namespace Fernwick;

/// What a protocol is asked. Each protocol extends it by its own RequestParam.
public class ARequestParam
{
    /// Both are filled in by the request.
    public string userID = "";
    public long ticks;
}

/// What a protocol answers. Each protocol extends it by its own ResponseParam.
public class AResponseParam
{
    public long ticks;
    public ProtocolErrorCode errorCode;

    /// The player's record after the change, where screens must hear of it.
    public PlayerRecord? record;

    /// Otherwise the change stays in memory until the next one that may be saved, or until the game ends.
    public bool canSaveRecord = true;

    /// Something is wrong: the caller has no answer to it.
    public bool IsFault => errorCode >= ProtocolErrorCode.Fail;
}

/// An answer without anything of its own, as for errors of the frame.
public sealed class ResponseParam_Empty : AResponseParam;
