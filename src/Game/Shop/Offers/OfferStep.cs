namespace Fernwick;

/// Now and then the fair shows one of its offers by itself, in turns.
public sealed class OfferStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.ServerUserInfo is not { } player || Global.UserInfo is not { } user || player.IsOverAllLevel()) yield break;
        var turn = user.currForceShowTypeCycle == ContentsOpenType.StepUpPackage ? ContentsOpenType.StepUpPackage : ContentsOpenType.LobbyDealPackage;
        var other = turn == ContentsOpenType.StepUpPackage ? ContentsOpenType.LobbyDealPackage : ContentsOpenType.StepUpPackage;
        var offer = IsDue(turn, player, user) ? turn : other;
        if (!IsDue(offer, player, user)) yield break;

        Global.ChangeUserInfo(user => user.currForceShowTypeCycle = offer == turn ? other : turn);
        if (offer == ContentsOpenType.StepUpPackage) UIStepUpPackageIcon.Show(DIMMER_ID);
        else
        {
            Global.ChangeUserInfo(static user => (user.lastForcedShownLobbyDealPackageTimeTicks, user.isClickedAlertInThisTime) = (GameTimeManager.UtcNow.Ticks, false));
            UILobbyDealPackageIcon.Show(DIMMER_ID);
        }
    }

    static bool IsDue(ContentsOpenType offer, ServerUserInfo player, UserInfo user)
    {
        var constants = ConstDataManager.I.Data;
        if (offer == ContentsOpenType.StepUpPackage)
            return UIStepUpPackageIcon.IsOffered(player) && MainAssetCommon.HasPassed(user.lastForcedShownStepUpPackageTimeTicks, constants.stepUpPackageShowingIntervalCooltime);
        return MainAssetCommon.IsActiveLobbyDealPackage(player, out _)
            && MainAssetCommon.HasPassed(user.lastForcedShownLobbyDealPackageTimeTicks, constants.lobbyDealPackageShowingIntervalCooltime);
    }
}

/// What was paid in a former visit, and has not arrived yet.
public sealed class PurchaseStep : ALobbyStep
{
    public override IEnumerator<Wait> Process() => MainAssetCommon.ProcessOnReceivedPurchaseIAPResults(true);
}
