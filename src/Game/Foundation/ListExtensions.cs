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

    /// <summary>Returns the default value for an empty array.</summary>
    public static T? GetRandomOrDefault<T>(this T[] array) => array.Length == 0 ? default : array[World.Current.Random.Range(0, array.Length)];

    /// <summary>Removes the item and returns it.</summary>
    public static T PopAt<T>(this List<T> list, int index)
    {
        var item = list[index];
        list.RemoveAt(index);
        return item;
    }

    public static T PopLast<T>(this List<T> list) => list.PopAt(list.Count - 1);
    public static T PopRandom<T>(this List<T> list) => list.PopAt(World.Current.Random.Range(0, list.Count));

    /// <summary>Adds the item at the end if the index is too high.</summary>
    public static void InsertOrAdd<T>(this List<T> list, int index, T item) => list.Insert(Math.Min(index, list.Count), item);

    public static void AddUnique<T>(this List<T> list, T item)
    {
        if (!list.Contains(item)) list.Add(item);
    }

    /// <summary>Removes the first item that matches.</summary>
    public static bool Remove<T>(this List<T> list, Predicate<T> match)
    {
        var index = list.FindIndex(match);
        if (index >= 0) list.RemoveAt(index);
        return index >= 0;
    }

    /// <summary>Replaces the first item that matches. Returns false if there is none.</summary>
    public static bool Replace<T>(this List<T> list, T item, Predicate<T> match)
    {
        var index = list.FindIndex(match);
        if (index >= 0) list[index] = item;
        return index >= 0;
    }

    /// <summary>Puts the value at the end, even if the key had another place before.</summary>
    public static void Replace<TKey, TValue>(this OrderedDictionary<TKey, TValue> map, TKey key, TValue value) where TKey : notnull
    {
        map.Remove(key);
        map.Add(key, value);
    }

    /// <summary>Returns the default value if the index is outside the map.</summary>
    public static TValue? GetValueAt<TKey, TValue>(this OrderedDictionary<TKey, TValue> map, int index) where TKey : notnull =>
        index >= 0 && index < map.Count ? map.GetAt(index).Value : default;

    /// <summary>Returns a new list with the same items.</summary>
    public static List<T>? Clone<T>(this List<T>? list) => list is null ? null : [.. list];

    /// <summary>Returns the items in random order. The old list is empty afterwards.</summary>
    public static List<T> Shuffle<T>(this List<T> list)
    {
        var shuffled = list.ToArray();
        World.Current.Random.Shuffle<T>(shuffled);
        list.Clear();
        return [.. shuffled];
    }
}
