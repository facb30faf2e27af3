namespace Fernwick;

/// Now and then the fair shows one of its offers by itself: one in a visit, in turns.
public sealed class OfferStep : ALobbyStep
{
    static readonly ContentsOpenType[] turns = [ContentsOpenType.LobbyDealPackage, ContentsOpenType.StepUpPackage,
        ContentsOpenType.NeverEndingParade];

    public override IEnumerator<Wait> Process()
    {
        if (IsCrowded || Global.ServerUserInfo is not { } player || Global.UserInfo is not { } user) yield break;
        var first = Math.Max(Array.IndexOf(turns, user.currForceShowTypeCycle), 0);
        for (var i = first; i < first + turns.Length; i++)
        {
            var offer = turns[i % turns.Length];
            if (!IsDue(offer, player, user)) continue;
            Global.ChangeUserInfo(user => user.currForceShowTypeCycle = turns[(i + 1) % turns.Length]);
            Show(offer);
            yield break;
        }
    }

    static void Show(ContentsOpenType offer)
    {
        if (offer == ContentsOpenType.StepUpPackage) UIStepUpPackageIcon.Show(DIMMER_ID);
        else if (offer == ContentsOpenType.NeverEndingParade) UINeverEndingParadeIcon.Show(DIMMER_ID);
        else
        {
            Global.ChangeUserInfo(static user =>
                (user.lastForcedShownLobbyDealPackageTimeTicks, user.isClickedAlertInThisTime) = (GameTimeManager.UtcNow.Ticks, false));
            UILobbyDealPackageIcon.Show(DIMMER_ID);
        }
    }

    static bool IsDue(ContentsOpenType offer, ServerUserInfo player, UserInfo user)
    {
        var constants = ConstDataManager.I.Data;
        if (offer == ContentsOpenType.NeverEndingParade) return UINeverEndingParadeIcon.IsDue(player, user);
        if (player.IsOverAllLevel()) return false;
        if (offer == ContentsOpenType.StepUpPackage)
            return UIStepUpPackageIcon.IsOffered(player)
                && MainAssetCommon.HasPassed(user.lastForcedShownStepUpPackageTimeTicks, constants.stepUpPackageShowingIntervalCooltime);
        return MainAssetCommon.IsActiveLobbyDealPackage(player, out _)
            && MainAssetCommon.HasPassed(user.lastForcedShownLobbyDealPackageTimeTicks, constants.lobbyDealPackageShowingIntervalCooltime);
    }
}

/// What was paid in a former visit, and has not arrived yet.
public sealed class PurchaseStep : ALobbyStep
{
    public override IEnumerator<Wait> Process() => MainAssetCommon.ProcessOnReceivedPurchaseIAPResults(true);
}
