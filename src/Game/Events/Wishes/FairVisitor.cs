namespace Fernwick;

/// <summary>The visitor whose wish came true. They stand at the fair with the thing that they wished for until the next wish comes,
/// and thank the player again after a touch.</summary>
public sealed class FairVisitor : AFairGuest
{
    protected override MissionData? FindDone(PlayerRecord record) => WishRules.GetWishCameTrue(record)?.GetRow();
    protected override string Words => UIWish.Thanks;
}
