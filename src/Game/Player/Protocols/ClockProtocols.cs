namespace Fernwick;

/// <summary>Notes the time of a visit to the lobby. The player can have more lives if `AddMaxLife3` was active at that time.
/// Lives above a lower maximum go to the inbox.</summary>
public sealed class Protocol_SetLastLobbyUpdateTime : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.SetLastLobbyUpdateTime;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public long lastLobbyUpdateTicks;
        public int livesInInbox, livesAsTime;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        record!.lastLobbyUpdateTicks = now.Ticks;
        var (inInbox, asTime) = LevelFare.Life.MakeRoom(record);
        return new ResponseParam { lastLobbyUpdateTicks = now.Ticks, record = record, livesInInbox = inInbox, livesAsTime = asTime };
    }
}

/// <summary>Tells the record when the game was paused, so that a clock set back meanwhile is noticed.</summary>
public sealed class Protocol_RestoreTimeFromPausedState : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RestoreTimeFromPausedState;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>True to accept the time of the pause even if the clock has shown a later one before.</summary>
        public bool forcedSet;
        public long lastPausedTicks;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        if (own.lastPausedTicks > 0) UpdateTimeState(record, own.lastPausedTicks);
        if (own.forcedSet && record is not null && PlayerRecord.IsSetBack(record.lastFutureTicks, own.lastPausedTicks))
            record.AcceptClock(own.lastPausedTicks);
        return new ResponseParam { record = record };
    }
}
