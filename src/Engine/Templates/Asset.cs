namespace Engine;

/// <summary>Records that are authored as XML files: constants, lists of icons, trees of steps.</summary>
public static class Asset
{
    /// <summary>Returns the record, which all worlds share: never change it.
    /// If the file is missing or broken, logs that and returns a record with its default values.</summary>
    public static T Get<T>(string path) where T : class, new()
    {
        if (Resources.Current.Load<T>(path) is { } record) return record;
        Log.Error("Asset", $"There is no readable {typeof(T).Name} '{path}'.");
        return new();
    }
}
