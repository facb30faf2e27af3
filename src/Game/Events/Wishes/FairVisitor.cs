namespace Fernwick;

/// Whoever was given what they wished for stands at the fair with it, until the next wish comes, and says thank you once more.
public sealed class FairVisitor : AFairGuest
{
    protected override MissionData? FindDone(PlayerRecord record) => WishRules.GetWishCameTrue(record)?.GetRow();
    protected override string Words => UIWish.Thanks;
}
