namespace Fernwick;

public static class ListExtensions
{
    public static bool IsInvalidIndex<T>(this List<T> list, int index, bool printErrorWhenInvalid = false)
    {
        if (index >= 0 && index < list.Count) return false;
        if (printErrorWhenInvalid) Log.Error("List", $"Out of index. Index : {index}, List count : {list.Count}");
        return true;
    }

    public static bool IsInvalidIndex<T>(this T[] array, int index, bool printErrorWhenInvalid = false)
    {
        if (index >= 0 && index < array.Length) return false;
        if (printErrorWhenInvalid) Log.Error("List", $"Out of index. Index : {index}, Array length : {array.Length}");
        return true;
    }

    public static T GetRandom<T>(this List<T> list) => list.GetRandom(out _);

    public static T GetRandom<T>(this List<T> list, out int index)
    {
        index = World.Current.Random.Range(0, list.Count);
        return list[index];
    }

    /// The default value of an empty array.
    public static T? GetRandomOrDefault<T>(this T[] array) => array.Length == 0 ? default : array[World.Current.Random.Range(0, array.Length)];

    /// Takes the item out of the list.
    public static T PopAt<T>(this List<T> list, int index)
    {
        var item = list[index];
        list.RemoveAt(index);
        return item;
    }

    public static T PopLast<T>(this List<T> list) => list.PopAt(list.Count - 1);
    public static T PopRandom<T>(this List<T> list) => list.PopAt(World.Current.Random.Range(0, list.Count));

    /// Any index past the end means the end.
    public static void InsertOrAdd<T>(this List<T> list, int index, T item) => list.Insert(Math.Min(index, list.Count), item);

    public static void AddUnique<T>(this List<T> list, T item)
    {
        if (!list.Contains(item)) list.Add(item);
    }

    /// Removes the first item that matches.
    public static bool Remove<T>(this List<T> list, Predicate<T> match)
    {
        var index = list.FindIndex(match);
        if (index >= 0) list.RemoveAt(index);
        return index >= 0;
    }

    /// Puts the item in the place of the first one that matches.
    public static bool Replace<T>(this List<T> list, T item, Predicate<T> match)
    {
        var index = list.FindIndex(match);
        if (index >= 0) list[index] = item;
        return index >= 0;
    }

    /// Puts the value at the end, also when the key had another place.
    public static void Replace<TKey, TValue>(this OrderedDictionary<TKey, TValue> map, TKey key, TValue value) where TKey : notnull
    {
        map.Remove(key);
        map.Add(key, value);
    }

    /// In the order of the map; none for an index outside it.
    public static TValue? GetValueAt<TKey, TValue>(this OrderedDictionary<TKey, TValue> map, int index) where TKey : notnull =>
        index >= 0 && index < map.Count ? map.GetAt(index).Value : default;

    /// A new list with the same items.
    public static List<T>? Clone<T>(this List<T>? list) => list is null ? null : [.. list];

    /// A new list in random order. The old one is empty afterwards.
    public static List<T> Shuffle<T>(this List<T> list)
    {
        var shuffled = list.ToArray();
        World.Current.Random.Shuffle<T>(shuffled);
        list.Clear();
        return [.. shuffled];
    }
}
