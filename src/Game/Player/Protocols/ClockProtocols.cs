namespace Fernwick;

/// Stamps the lobby's last refresh: what is bound to time is judged by it.
public sealed class Protocol_SetLastLobbyUpdateTime : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.SetLastLobbyUpdateTime;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public long lastLobbyUpdateTimeTicks;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        record!.lastLobbyUpdateTimeTicks = now.Ticks;
        return new ResponseParam { lastLobbyUpdateTimeTicks = now.Ticks, record = record };
    }
}

/// Tells the record when the game was paused, so that a clock set back meanwhile is noticed.
public sealed class Protocol_RestoreTimeFromPausedState : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RestoreTimeFromPausedState;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam
    {
        /// Takes the time as it is, even an earlier one.
        public bool forcedSet;
        public long lastPausedTimeTick;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        if (own.lastPausedTimeTick > 0)
        {
            UpdateTimeState(record, own.lastPausedTimeTick);
            record?.FollowClock(own.lastPausedTimeTick);
            record?.FollowClock(now.Ticks);
        }
        if (own.forcedSet && record is not null && PlayerRecord.IsSetBack(record.lastFutureTimeTick, own.lastPausedTimeTick))
            record.BelieveClock(own.lastPausedTimeTick);
        return new ResponseParam { record = record };
    }
}
