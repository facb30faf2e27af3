namespace Engine;

/// <summary>Tells what was damaged when a store was opened.
/// `DamagedFile`: path of the damaged file now; null if it was missing or can't be moved.
/// `CopyTime`: time of the last good copy in UTC, if the game uses it; otherwise null.
/// `Readable`: values that could still be read in the damaged file.</summary>
public sealed record StoreRepair(string? DamagedFile, DateTime? CopyTime, Dictionary<string, object> Readable)
{
    /// <summary>True if the file is sound, but its latest writes are missing.</summary>
    public bool LacksEnd { get; init; }

    /// <summary>Returns the texts that could still be read under keys with this ending.</summary>
    public IEnumerable<string> FindTexts(string ending) =>
        Readable.Where(entry => entry.Key.EndsWith(ending, StringComparison.Ordinal)).Select(static entry => $"{entry.Value}");
}
