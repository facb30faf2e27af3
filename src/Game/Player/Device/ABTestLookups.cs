namespace Fernwick;

public static class ABTestLookups
{
    /// <summary>Returns the table's own array: read it, never change it.</summary>
    public static ABTestData[] GetABTestData(this DataManager dataManager) => dataManager.GetDatas<ABTestData>();
}
