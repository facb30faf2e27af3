namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastPurchasedLobbyDealPackageIndex;
    public long lastPurchasedDealPackageTimeTicks;
    public long lastForcedShownLobbyDealPackageTimeTicks;
    public long lastForcedShownStepUpPackageTimeTicks;
}
