namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastPurchasedLobbyDealPackageIndex;
    public long lastPurchasedDealPackageTicks;
    public long lastForcedShownLobbyDealPackageTicks;

    /// <summary>True once the player has touched the badge of the basket, until the basket next opens by itself.</summary>
    public bool isClickedAlertInThisTime;
    public long lastForcedShownStepUpPackageTicks;

    /// <summary>The offer that opens by itself next.</summary>
    public ContentsOpenType currForceShowTypeCycle;
}
