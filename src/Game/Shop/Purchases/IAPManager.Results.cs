namespace Fernwick;

public partial class IAPManager
{
    public enum PurchaseResultType { Fail = 0, Success = 1, Cancel = 2 }

    /// How one purchase ended, for the screen that asked for it.
    public sealed class PurchaseResultInfo
    {
        public string productID = "";
        public PurchaseResultType resultType;
        public GameRewardData? rewardData;
    }
}
