namespace Fernwick;

/// <summary>An entry of a list that counts things, at most one for each key.</summary>
interface IStock<TKey> : IStock
{
    TKey Key { get; set; }
}

/// <summary>An entry of such a list without its key, for code that needs only the count.</summary>
interface IStock
{
    int Count { get; set; }
}

/// <summary>Lists that count things. If a key is there twice, the first entry counts.</summary>
static class Stocks
{
    public static T? Of<T, TKey>(this List<T> list, TKey key) where T : class, IStock<TKey>
    {
        foreach (var entry in list) if (EqualityComparer<TKey>.Default.Equals(entry.Key, key)) return entry;
        return null;
    }

    public static int CountOf<T, TKey>(this List<T> list, TKey key) where T : class, IStock<TKey> => list.Of(key)?.Count ?? 0;

    public static void SetCount<T, TKey>(this List<T> list, TKey key, int count) where T : class, IStock<TKey>, new() =>
        list.EntryOf(key).Count = Math.Max(count, 0);

    public static void AddCount<T, TKey>(this List<T> list, TKey key, int count) where T : class, IStock<TKey>, new()
    {
        var entry = list.EntryOf(key);
        entry.Count = Sum(entry.Count, count);
    }

    /// <summary>Takes up to `count` things, and returns how many were missing.</summary>
    public static int Consume<T, TKey>(this List<T> list, TKey key, int count) where T : class, IStock<TKey>
    {
        if (list.Of(key) is not { } entry) return Math.Max(count, 0);
        var amount = entry.Count;
        var missing = Consume(ref amount, count);
        entry.Count = amount;
        return missing;
    }

    public static bool ConsumeOne<T, TKey>(this List<T> list, TKey key) where T : class, IStock<TKey>
    {
        if (list.CountOf(key) < 1) return false;
        list.Consume(key, 1);
        return true;
    }

    /// <summary>Lowers the amount by up to `count`, and returns how much was missing.</summary>
    public static int Consume(ref int amount, int count)
    {
        var taken = Math.Clamp(count, 0, Math.Max(amount, 0));
        amount -= taken;
        return Math.Max(count, 0) - taken;
    }

    /// <summary>Adds without an overflow. The result is never below 0.</summary>
    public static int Sum(int amount, long more) => (int)Math.Clamp(amount + more, 0, int.MaxValue);

    static T EntryOf<T, TKey>(this List<T> list, TKey key) where T : class, IStock<TKey>, new()
    {
        if (list.Of(key) is { } entry) return entry;
        entry = new T { Key = key };
        list.Add(entry);
        return entry;
    }
}
