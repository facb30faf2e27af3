/*
 * Scans a table for rows by a condition, for questions that are not about the ID; FindDataList
 * keeps table order and gives an empty list, not null.
 */
namespace Fernwick;

public static partial class DataManagerExtension
{
    /// The first row that matches, if there is one.
    public static TData? FindData<TData>(this DataManager dataManager, DataManager.Key key, Predicate<TData> match) where TData : AData =>
        Array.Find(dataManager.GetDatas<TData>(key), match);

    public static List<TData> FindDataList<TData>(this DataManager dataManager, DataManager.Key key, Predicate<TData> match) where TData : AData =>
        [.. Array.FindAll(dataManager.GetDatas<TData>(key), match)];
}
