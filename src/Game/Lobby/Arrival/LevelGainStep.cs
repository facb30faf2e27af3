namespace Fernwick;

/// The coins and the energy of the levels since the last visit. The carnival hands over its own.
public sealed class LevelGainStep : ALobbyStep
{
    /// Where they come from, and where who only passes through the fair reads of them.
    Node _start = null!, _startOnTheWay = null!;

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || player.RemainObtainedCoin <= 0 && player.RemainObtainedEnergy <= 0) yield break;
        if (player.RemainObtainedEnergy <= 0 && GrandCarnivalRules.HasWonLevel(player)) yield break;
        var start = PageManager.I.IsCurtainDrawn ? _startOnTheWay : _start;
        Delivery? coins = null, energy = null;
        yield return ProtocolManager.I.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(
            ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam(),
            response => (coins, energy) = (Expect(CurrencyType.Coin, response.addedCoin), Expect(CurrencyType.Energy, response.addedEnergy)));
        yield return Wait.For(UIGains.Show(start, ("ui/coin", coins?.Amount ?? 0), ("ui/energy", energy?.Amount ?? 0)));
        var arrived = energy?.Fly(start.WorldPosition);
        if (coins is not null) yield return coins.Fly(start.WorldPosition);
        if (arrived is { } last) yield return last;

        static Delivery? Expect(CurrencyType currency, int amount) => TopBar.I?.UITopBar?.GetItem(currency)?.Expect(amount);
    }
}
