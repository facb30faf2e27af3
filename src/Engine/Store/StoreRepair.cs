namespace Engine;

/// What a start did that found the saved data damaged.
/// DamagedFile: where it lies now; none when the file was missing, or can't be moved.
/// CopyTime: from when the last good copy is, in UTC, if the game goes on from it; none when it goes on with what could be read.
public sealed record StoreRepair(string? DamagedFile, DateTime? CopyTime, Dictionary<string, object> Left)
{
    /// Nothing else is wrong: the file was sound, but it has been further than it is now.
    public bool LacksEnd { get; init; }

    /// What the damaged file still says under keys with this ending.
    public IEnumerable<string> FindTexts(string ending) =>
        Left.Where(entry => entry.Key.EndsWith(ending, StringComparison.Ordinal)).Select(static entry => $"{entry.Value}");
}
