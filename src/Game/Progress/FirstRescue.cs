namespace Fernwick;

/// The first time that newcomers run out of moves, the host pays for more.
public sealed class FirstRescueEvent : AFairEvent
{
    public override void OnNewPlayer(PlayerRecord record, DateTime now) => record.isNextContinueFree = true;
}

public sealed partial class PlayerRecord
{
    /// Until the first one is taken. None of who was there before this began.
    [Field(2360)] public bool isNextContinueFree;

    public int GetPriceOf(ContinueData offer) => isNextContinueFree ? 0 : offer.needCoin;
}
