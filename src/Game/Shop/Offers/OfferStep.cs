namespace Fernwick;

/// Now and then the fair shows one of its offers by itself: one in a visit, in turns.
public sealed class OfferStep : ALobbyStep
{
    static readonly ContentsOpenType[] turns = [ContentsOpenType.LobbyDealPackage, ContentsOpenType.StepUpPackage,
        ContentsOpenType.NeverEndingParade];

    public override IEnumerator<Wait> Process()
    {
        if (IsCrowded || Global.Player is not { } player || Global.Notes is not { } notes) yield break;
        var first = Math.Max(Array.IndexOf(turns, notes.currForceShowTypeCycle), 0);
        for (var i = first; i < first + turns.Length; i++)
        {
            var offer = turns[i % turns.Length];
            if (!IsDue(offer, player, notes)) continue;
            Global.ChangeNotes(notes => notes.currForceShowTypeCycle = turns[(i + 1) % turns.Length]);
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
            Global.ChangeNotes(static notes =>
                (notes.lastForcedShownLobbyDealPackageTimeTicks, notes.isClickedAlertInThisTime) = (GameTimeManager.UtcNow.Ticks, false));
            UILobbyDealPackageIcon.Show(DIMMER_ID);
        }
    }

    static bool IsDue(ContentsOpenType offer, PlayerView player, PlayerNotes notes)
    {
        var constants = ConstDataManager.I.Data;
        if (offer == ContentsOpenType.NeverEndingParade) return UINeverEndingParadeIcon.IsDue(player, notes);
        if (player.IsOverAllLevel()) return false;
        if (offer == ContentsOpenType.StepUpPackage)
            return UIStepUpPackageIcon.IsOffered(player)
                && GameTimeManager.HasPassed(notes.lastForcedShownStepUpPackageTimeTicks, constants.stepUpPackageShowingIntervalCooltime);
        return Offers.IsActiveLobbyDealPackage(player, out _)
            && GameTimeManager.HasPassed(notes.lastForcedShownLobbyDealPackageTimeTicks, constants.lobbyDealPackageShowingIntervalCooltime);
    }
}

/// What was paid in a former visit, and has not arrived yet.
public sealed class PurchaseStep : ALobbyStep
{
    public override IEnumerator<Wait> Process() => Purchases.ProcessOnReceivedPurchaseIAPResults(true);
}
