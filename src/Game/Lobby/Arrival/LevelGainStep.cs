namespace Fernwick;

/// The coins and the energy of the levels since the last visit.
public sealed class LevelGainStep : ALobbyStep
{
    /// Where they come from.
    Node _start = null!;

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || player.RemainObtainedCoin <= 0 && player.RemainObtainedEnergy <= 0) yield break;
        Delivery? coins = null;
        var energy = 0;
        Wait arrived = default;
        yield return ProtocolManager.I.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(
            ProtocolID.ProcessRemainingMainLevelCategoryReward, new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam(),
            response => (coins, energy) = (TopBar.I?.UITopBar?.GetItem(CurrencyType.Coin)?.Expect(response.addedCoin), response.addedEnergy));
        // The fair has no counter for energy: it goes to the board that uses it.
        if (energy > 0 && player.IsOpenContents(ContentsOpenType.Merge)
            && Node.FindUp<UILobbyMainPanel>()?.Node.Find<UIEnterMergeModeIcon>() is { } board)
            arrived = UIFlyingIcon.Fly(Picture.Get("ui/energy"), _start.WorldPosition, board.Node);
        if (coins is not null) yield return coins.Fly(_start.WorldPosition);
        yield return arrived;
    }
}
