namespace Fernwick;

/// The questions that the game asks of its tables. Lists are new, and the caller's own; rows belong to everybody and are never changed.
/// A row that isn't there is answered with none.
public static class TableLookups
{
    /// The first row that matches, if there is one.
    public static TData? FindData<TData>(this DataManager dataManager, DataManager.Key key, Predicate<TData> match) where TData : AData =>
        Array.Find(dataManager.GetDatas<TData>(key), match);

    public static List<TData> FindDataList<TData>(this DataManager dataManager, DataManager.Key key, Predicate<TData> match) where TData : AData =>
        [.. Array.FindAll(dataManager.GetDatas<TData>(key), match)];

    internal static List<TData> GetDataList<TData>(this DataManager dataManager, DataManager.Key key) where TData : AData =>
        [.. dataManager.GetDatas<TData>(key)];
}
