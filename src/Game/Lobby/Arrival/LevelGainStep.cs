namespace Fernwick;

/// The coins and the energy of the levels since the last visit.
public sealed class LevelGainStep : ALobbyStep
{
    /// Where they come from.
    Node _start = null!;

    public override IEnumerator<Wait> Process()
    {
        if (Global.ServerUserInfo is not { } player || player.RemainObtainedCoin <= 0 && player.RemainObtainedEnergy <= 0) yield break;
        Delivery? coins = null;
        yield return ProtocolManager.I.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(
            ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam(),
            response => coins = TopBar.I?.UITopBar?.GetItem(CurrencyType.Coin)?.Expect(response.addedCoin));
        if (coins is not null) yield return coins.Fly(_start.WorldPosition);
    }
}
