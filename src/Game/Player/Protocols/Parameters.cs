namespace Fernwick;

/// <summary>Base of the requests to a protocol. Each protocol extends it by its own RequestParam.</summary>
public class ARequestParam
{
    /// <summary>`AProtocol.Request` sets `userID` and `ticks`.</summary>
    public string userID = "";
    public long ticks;
}

/// <summary>Base of a protocol's answers. Each protocol extends it by its own ResponseParam.</summary>
public class AResponseParam
{
    public long ticks;
    public ProtocolErrorCode errorCode;

    /// <summary>The player's record after the change; null if screens needn't know it.</summary>
    public PlayerRecord? record;

    /// <summary>False if the change may stay in memory until the next one that is saved, or until the game ends.</summary>
    public bool canSaveRecord = true;

    /// <summary>True for errors that callers can't deal with.</summary>
    public bool IsFault => errorCode >= ProtocolErrorCode.Fail;
}

/// <summary>An answer without values of its own, such as an error.</summary>
public sealed class ResponseParam_Empty : AResponseParam;
