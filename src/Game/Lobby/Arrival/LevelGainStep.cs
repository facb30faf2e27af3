namespace Fernwick;

/// <summary>Hands over the coins and the energy of the levels since the last arrival.</summary>
public sealed class LevelGainStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (player.RemainObtainedCoin > 0 || player.RemainObtainedEnergy > 0) yield return HandOver(Take);

        static Wait Take() => ProtocolManager.I.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(
            ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam(),
            static response => SharedBox.Current?.AddGains(response.addedCoin, response.addedEnergy));
    }
}
