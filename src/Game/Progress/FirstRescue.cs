namespace Fernwick;

/// Gives new players their first extra moves for free: the host pays for them.
public sealed class FirstRescueEvent : AFairEvent
{
    public override void OnNewPlayer(PlayerRecord record, DateTime now) => record.isNextContinueFree = true;
}

public sealed partial class PlayerRecord
{
    /// True until a new player has gone on after the last move for the first time. False for players from before this rule.
    [Field(2360)] public bool isNextContinueFree;

    public int GetPriceOf(ContinueData offer) => isNextContinueFree ? 0 : offer.needCoin;
}
