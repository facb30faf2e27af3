namespace Fernwick;

/// The coins and the energy of the levels since the last visit. The carnival hands over its own, but for who passes it by. They are told at once, or
/// together with the prizes that come in passing.
public sealed class LevelGainStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || player.RemainObtainedCoin <= 0 && player.RemainObtainedEnergy <= 0) yield break;
        if (player.RemainObtainedEnergy <= 0 && GrandCarnivalRules.HasWonLevel(player) && !Arrival.GoesOn) yield break;
        yield return ProtocolManager.I.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(
            ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam(),
            response => Arrival.AddGains(response.addedCoin, response.addedEnergy));
        if (!Arrival.ExpectsPrizes) yield return Wait.For(Arrival.HandOver());
    }
}
