namespace Fernwick;

/// <summary>Makes the first extra moves of new players free.</summary>
public sealed class FirstRescueEvent : AFairEvent
{
    public override void OnNewPlayer(PlayerRecord record, DateTime now) => record.isNextContinueFree = true;
}

public sealed partial class PlayerRecord
{
    /// <summary>True until a new player has got the free extra moves. False for players from before this rule.</summary>
    [Field(2360)] public bool isNextContinueFree;

    public int GetPriceOf(ContinueData offer) => isNextContinueFree ? 0 : offer.needCoin;
}
