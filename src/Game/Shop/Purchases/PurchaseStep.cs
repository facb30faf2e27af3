namespace Fernwick;

/// Gives the player what was paid for in an earlier visit and has not arrived yet.
public sealed class PurchaseStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (IAPManager.I is { HasNotShown: true })
            yield return new(AnnouncementKind.Service, static () => Purchases.ProcessOnReceivedPurchaseIAPResults(true));
    }
}
