namespace Fernwick;

/// What was paid in a former visit, and has not arrived yet.
public sealed class PurchaseStep : ALobbyStep
{
    public override IEnumerator<Wait> Process() => Purchases.ProcessOnReceivedPurchaseIAPResults(true);
}
