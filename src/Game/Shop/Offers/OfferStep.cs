namespace Fernwick;

/// Now and then, when nothing else has opened, the fair shows one of its offers by itself: the basket, or the ladder, which stands
/// there once all baskets are sold.
public sealed class OfferStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (HasCompany || Global.Player is not { } player || Global.Notes is not { } notes || player.IsOverAllLevel()) yield break;
        var constants = ConstDataManager.I.Data;
        if (UIStepUpPackageIcon.IsOffered(player))
        {
            if (GameTimeManager.HasPassed(notes.lastForcedShownStepUpPackageTicks, constants.stepUpPackageShowingIntervalCooltime))
                UIStepUpPackageIcon.Show(DIMMER_ID);
        }
        else if (Offers.IsActiveLobbyDealPackage(player, out _)
            && GameTimeManager.HasPassed(notes.lastForcedShownLobbyDealPackageTicks, constants.lobbyDealPackageShowingIntervalCooltime))
            UILobbyDealPackageIcon.Show(DIMMER_ID);
    }
}
