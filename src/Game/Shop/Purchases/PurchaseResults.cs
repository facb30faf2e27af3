namespace Fernwick;

public enum PurchaseResultType { Fail = 0, Success = 1, Cancel = 2 }

/// <summary>Result of one purchase, for the screen that asked for it.</summary>
public sealed class PurchaseResultInfo
{
    public string productID = "";
    public PurchaseResultType resultType;
    public GameRewardData? rewardData;
}

public static class PurchaseResults
{
    public static int GetSuccessCount(this List<PurchaseResultInfo> results) =>
        results.Count(result => result.resultType == PurchaseResultType.Success);

    public static PurchaseResultInfo? FindByProductID(this List<PurchaseResultInfo> results, string productID) =>
        results.Find(result => result.productID == productID);
}
