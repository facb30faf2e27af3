namespace Fernwick;

/// What happens by itself when the player comes in, one thing after another.
public sealed partial class UINewLobby
{
    const int MostCoinsInFlight = 12;

    float _delayAfterMilestone = 0.3f;

    static AUILobbyItem? CoinItem => (TopBar.I?.UITopBar as UITopBar)?.Coin;

    IEnumerator<Wait> ProcessUpdateInfo()
    {
        TopDimmer.I?.Enable(DIMMER_ID);
        try
        {
            yield return Wait.For(ProcessMilestone());
            yield return Wait.For(ProcessRemainingReward());
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        }
        finally
        {
            if (CoinItem is { } item) item.IsPaused = false;
            // The popup of a reward holds it back while it is open, and the game may end meanwhile.
            if (TopDimmer.I?.Contains(DIMMER_ID) is true) TopDimmer.I.Disable(DIMMER_ID);
            Log.Info("Start", "The fair is open.");
        }
    }

    /// The coins of the levels since the last visit.
    IEnumerator<Wait> ProcessRemainingReward()
    {
        if (Global.ServerUserInfo is not { } player || player.RemainObtainedCoin <= 0 && player.RemainObtainedEnergy <= 0) yield break;
        var (before, added) = (player.GetCoin(), 0);
        if (CoinItem is { } item) item.IsPaused = true;
        yield return ProtocolManager.I.Ask<Protocol_ProcessRemainingMainLevelCategoryReward.ResponseParam>(ProtocolID.ProcessRemainingMainLevelCategoryReward,
            new Protocol_ProcessRemainingMainLevelCategoryReward.RequestParam(), response => added = response.addedCoin);
        if (added > 0 && CoinItem is { } coins) yield return Wait.For(FlyCoins(coins, _coinStart.WorldPosition, before, added));
    }

    IEnumerator<Wait> FlyCoins(AUILobbyItem target, Vector2 from, int before, int added)
    {
        var (count, arrived) = (Math.Min(added, MostCoinsInFlight), 0);
        World.Sounds.Play("sfx_common_coin_depart");
        for (var i = 0; i < count; i++)
        {
            var coin = Template.Get("UI/Common/FlyingCoin").Instantiate(World, UIManager.I.EffectParent).Require<UIFlyingCoin>();
            coin.MoveTo(from, target.IconWorldPos, i, count, () =>
            {
                arrived++;
                target.SetValue(before + added * arrived / count);
                target.OnArrivedFlyingIcon();
            });
        }
        while (arrived < count) yield return Wait.NextFrame;
        target.IsPaused = false;
    }

    /// Some levels bring something extra. The purse counts it when it has been taken, and apart from the coins of the levels.
    IEnumerator<Wait> ProcessMilestone()
    {
        var player = Global.ServerUserInfo!;
        if (!MainAssetCommon.HasMilestoneReward(player)) yield break;
        var before = player.GetCoin();
        if (CoinItem is { } item) item.IsPaused = true;
        yield return ProtocolManager.I.Ask<Protocol_GetLevelMilestoneReward.ResponseParam>(ProtocolID.GetLevelMilestoneReward, new Protocol_GetLevelMilestoneReward.RequestParam(), static response =>
            PopupManager.I.Push(PopupID.Reward, new UIReward.Param(StringDataManager.I.GetString("milestone_reward.desc", Global.ServerUserInfo!.Level - 1), DataManager.I.GetRewardData(response.rewardID)!), DIMMER_ID));
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
        if (Global.ServerUserInfo!.GetCoin() - before is > 0 and var added && CoinItem is { } coins) yield return Wait.For(FlyCoins(coins, Node.WorldPosition, before, added));
        yield return Wait.Seconds(_delayAfterMilestone);
    }
}
