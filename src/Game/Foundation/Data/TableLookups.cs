namespace Fernwick;

/// <summary>Searches in tables. Each call returns a new list, which the caller may change. Rows are shared: never change them.</summary>
public static class TableLookups
{
    /// <summary>Returns the first row that matches, or null.</summary>
    public static TData? FindData<TData>(this DataManager dataManager, DataManager.Key key, Predicate<TData> match) where TData : AData =>
        Array.Find(dataManager.GetDatas<TData>(key), match);

    public static List<TData> FindDataList<TData>(this DataManager dataManager, DataManager.Key key, Predicate<TData> match) where TData : AData =>
        [.. Array.FindAll(dataManager.GetDatas<TData>(key), match)];

    internal static List<TData> GetDataList<TData>(this DataManager dataManager, DataManager.Key key) where TData : AData =>
        [.. dataManager.GetDatas<TData>(key)];
}
