namespace Fernwick;

/// A test group: it sees other tables under some keys, or has tables of its own.
public sealed class ABTestData : ASingleIDData_Int
{
    public string dataset = "";
    public int prob;
    [ArrayGroup(1)] public DataManager.Key[] redirectFrom = [];
    [ArrayGroup(1)] public DataManager.Key[] redirectTo = [];
}
