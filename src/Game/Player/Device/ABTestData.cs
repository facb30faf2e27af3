namespace Fernwick;

/// <summary>A test group of devices. They read the tables `redirectTo` instead of `redirectFrom`,
/// or have a folder with tables of their own.</summary>
public sealed class ABTestData : ASingleIDData_Int
{
    public string dataset = "";
    public int prob;
    [ArrayGroup(1)] public DataManager.Key[] redirectFrom = [];
    [ArrayGroup(1)] public DataManager.Key[] redirectTo = [];
}
