namespace Fernwick;

/// The fair has put something up for who comes back: they see it drop into its place before anybody greets.
public sealed class OvernightPresentStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (HasCompany || Arrival.GoesOn || Global.Player is not { Record: var before } || OvernightPresent.Find(before, GameTimeManager.UtcNow) is null
            || World.Root.Find<FairDecoration>() is not { } fair) yield break;
        var isThere = false;
        yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.TakeOvernightPresent, new Protocol_TakeOvernightPresent.RequestParam(),
            _ => isThere = true);
        if (isThere) yield return Wait.For(Show(PopupID.FairView, () => fair.WelcomeSince(before)));
    }
}
