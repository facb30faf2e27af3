namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastPurchasedLobbyDealPackageIndex;
    public long lastPurchasedDealPackageTicks;
    public long lastForcedShownLobbyDealPackageTicks;

    /// True once the player has touched the badge of the basket, until the basket next opens by itself.
    public bool isClickedAlertInThisTime;
    public long lastForcedShownStepUpPackageTicks;

    /// The offer that opens by itself next.
    public ContentsOpenType currForceShowTypeCycle;
}
