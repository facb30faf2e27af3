namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastPurchasedLobbyDealPackageIndex;
    public long lastPurchasedDealPackageTicks;
    public long lastForcedShownLobbyDealPackageTicks;

    /// The basket was touched for its badge, and has not opened by itself since.
    public bool isClickedAlertInThisTime;
    public long lastForcedShownStepUpPackageTicks;

    /// Which offer opens by itself next.
    public ContentsOpenType currForceShowTypeCycle;
}
