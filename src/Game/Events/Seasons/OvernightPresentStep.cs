namespace Fernwick;

/// <summary>On their second and third day, newcomers find a present for the fair: they knock its box open, and see it drop into its place.</summary>
public sealed class OvernightPresentStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (OvernightPresent.Find(player.Record, GameTimeManager.UtcNow) is { } present && World.Root.Find<FairDecoration>() is { } fair)
            yield return new(AnnouncementKind.Service, () => Unwrap(present, fair, player.Record));
    }

    static IEnumerator<Wait> Unwrap(ContentsEventData present, FairDecoration fair, PlayerRecord before)
    {
        return Show(PopupID.FairView, () => (PopupManager.I.GetCurrPopupData()?.Popup as UIFairView)?.Unwrap(present.Icon, Take));

        // Called when the box is open: players who leave before that find it again.
        void Take() => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.TakeOvernightPresent, new Protocol_TakeOvernightPresent.RequestParam(),
            _ => fair.WelcomeSince(before));
    }
}
