namespace Fernwick;

public static class ABTestLookups
{
    /// Returns the table's own array: read it, never change it.
    public static ABTestData[] GetABTestData(this DataManager dataManager) => dataManager.GetDatas<ABTestData>();
}
