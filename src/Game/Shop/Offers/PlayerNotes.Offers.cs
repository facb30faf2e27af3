namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastPurchasedLobbyDealPackageIndex;
    public long lastPurchasedDealPackageTicks;
    public long lastForcedShownLobbyDealPackageTicks;
    public long lastForcedShownStepUpPackageTicks;

    /// Which offer opens by itself next.
    public ContentsOpenType currForceShowTypeCycle;
}
