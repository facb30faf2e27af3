namespace Engine;

/// Records that are authored as XML files: constants, lists of icons, trees of steps.
public static class Asset
{
    /// Shared by all worlds: never change it. A missing or broken file is one line in the log and a record as its constructor makes it.
    public static T Get<T>(string path) where T : class, new()
    {
        if (Resources.Current.Load<T>(path) is { } record) return record;
        Log.Error("Asset", $"There is no readable {typeof(T).Name} '{path}'.");
        return new();
    }
}
