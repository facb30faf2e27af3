namespace Fernwick;

/// <summary>Shows goods that were paid in an earlier visit, and have not been shown yet.</summary>
public sealed class PurchaseStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (IAPManager.I is { HasNotShown: true })
            yield return new(AnnouncementKind.Service, static () => Purchases.ProcessOnReceivedPurchaseIAPResults(true));
    }
}
