namespace Fernwick;

public static partial class CloudForm
{
    /// What an upload must say so that the document becomes the new one: changed values, changed lists whole, and the
    /// dictionaries on the way to them.
    public static Dictionary<string, object?> GetDifference(Dictionary<string, object?> now, Dictionary<string, object?> before)
    {
        var paths = new HashSet<string>();
        CompareDictionary(now, before, paths);
        var difference = new Dictionary<string, object?>();
        ClearDictionaryFromHashSet(now, difference, paths);
        return difference;
    }

    /// The same for two records, without making their dictionaries.
    public static Dictionary<string, object?> GetDifference<T>(T now, T before) where T : class => CloudType.GetChange(now, before) ?? [];

    /// Collects the places that changed: keys joined by commas. A change inside a list is named by the list and the keys inside its item.
    public static void CompareDictionary(Dictionary<string, object?> now, Dictionary<string, object?> before, HashSet<string> paths) =>
        CompareRecursively(now, before, paths, []);

    public static void CompareRecursively(Dictionary<string, object?>? now, Dictionary<string, object?>? before, HashSet<string> paths,
        Stack<string> keys)
    {
        if (now is null || before is null) return;
        foreach (var (key, value) in now)
        {
            keys.Push(key);
            if (!before.TryGetValue(key, out var old) || IsOther(value, old, paths, keys)) paths.Add(GetAllStackString(keys));
            keys.Pop();
        }
    }

    /// Whether the value as a whole is another one. What changed inside of it is added to the paths.
    static bool IsOther(object? now, object? before, HashSet<string> paths, Stack<string> keys)
    {
        if (now is List<object?> list && before is List<object?> old)
        {
            if (list.Count != old.Count) return true;
            for (var i = 0; i < list.Count; i++) if (IsOther(list[i], old[i], paths, keys)) return true;
            return false;
        }
        if (now is not Dictionary<string, object?> map || before is not Dictionary<string, object?> oldMap) return !Equals(now, before);
        CompareRecursively(map, oldMap, paths, keys);
        return false;
    }

    public static string GetAllStackString(Stack<string> keys) => string.Join(',', keys.Reverse());

    /// Fills the result with what the source has at the paths.
    public static void ClearDictionaryFromHashSet(Dictionary<string, object?> source, Dictionary<string, object?> result, HashSet<string> paths)
    {
        foreach (var path in paths) CopyPath(source, result, path.Split(','));
    }

    static void CopyPath(Dictionary<string, object?> source, Dictionary<string, object?> result, string[] keys)
    {
        for (var i = 0; i < keys.Length; i++)
        {
            if (!source.TryGetValue(keys[i], out var value)) return;
            if (value is not Dictionary<string, object?> inner || i == keys.Length - 1)
            {
                result[keys[i]] = value;
                return;
            }
            if (result.GetValueOrDefault(keys[i]) is not Dictionary<string, object?> next) result[keys[i]] = next = [];
            (source, result) = (inner, next);
        }
    }

    // ---- merging

    /// Both in one, where the second holds against the first.
    public static Dictionary<string, object?> MergeDictionary(Dictionary<string, object?> low, Dictionary<string, object?> high)
    {
        try
        {
            return Merge(low, high);
        }
        catch (Exception e)
        {
            MainThreadHelper.I.ThrowDelayedException_General($"MergeDictionary error\n{e}");
            return high;
        }
    }

    static Dictionary<string, object?> Merge(Dictionary<string, object?> low, Dictionary<string, object?> high)
    {
        var merged = new Dictionary<string, object?>(high);
        foreach (var (key, value) in low) merged[key] = high.TryGetValue(key, out var higher) ? Merge(value, higher) : value;
        return merged;
    }

    static object? Merge(object? low, object? high) => (low, high) switch
    {
        (Dictionary<string, object?> lowMap, Dictionary<string, object?> highMap) => Merge(lowMap, highMap),
        (not null, Dictionary<string, object?>) => low,
        (List<object?> lowList, List<object?> highList) when lowList.Count == highList.Count => Merge(lowList, highList),
        _ => high,
    };

    /// Item by item, as long as only records differ; any other difference makes it the higher list.
    static List<object?> Merge(List<object?> low, List<object?> high)
    {
        var merged = new List<object?>(high.Count);
        for (var i = 0; i < high.Count; i++)
        {
            if (high[i] is Dictionary<string, object?> highMap && low[i] is Dictionary<string, object?> lowMap) merged.Add(Merge(lowMap, highMap));
            else if (Equals(high[i], low[i])) merged.Add(high[i]);
            else return high;
        }
        return merged;
    }
}
