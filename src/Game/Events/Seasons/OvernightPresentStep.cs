namespace Fernwick;

/// The fair has something for who comes back: they knock its box open, and see it drop into its place, before anybody greets.
public sealed class OvernightPresentStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (HasCompany || Arrival.GoesOn || Global.Player is not { Record: var before }
            || OvernightPresent.Find(before, GameTimeManager.UtcNow) is not { } present
            || World.Root.Find<FairDecoration>() is not { } fair) yield break;
        yield return Wait.For(Show(PopupID.FairView, () => (PopupManager.I.GetCurrPopupData()?.Popup as UIFairView)?.Unwrap(present.Icon, Take)));

        // Whoever leaves before it is open finds it again.
        void Take() => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.TakeOvernightPresent, new Protocol_TakeOvernightPresent.RequestParam(),
            _ => fair.WelcomeSince(before));
    }
}
