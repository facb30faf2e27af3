using System.Diagnostics;

namespace Engine;

/// Writes copies of all values of a store. The last good copy takes the place of a damaged file.
sealed class StoreCopies
{
    /// Time between two copies. If the file is damaged, the player loses at most this much play, and the time that writing the copy takes.
    internal static readonly TimeSpan Period = TimeSpan.FromSeconds(45);

    volatile bool _isOutdated;
    long? _preparedAt;
    bool _isClosed;

    /// Values of the next copy, until `Write` takes them.
    Dictionary<string, object>? _next;

    /// Held while a copy is written.
    internal Lock Writing { get; } = new();

    /// True if a value has changed since the last copy.
    internal bool IsOutdated { get => _isOutdated; set => _isOutdated = value; }

    /// Takes the values for the next copy if one is due. They come from memory, so damage to the file can't get into the copy.
    internal void Prepare(Dictionary<string, object> values)
    {
        if (!IsOutdated || _preparedAt is { } last && Stopwatch.GetElapsedTime(last) < Period) return;
        (IsOutdated, _preparedAt) = (false, Stopwatch.GetTimestamp());
        _next = values.ToDictionary(static entry => entry.Key,
            static entry => entry.Value is Utf8 text ? new Utf8(text.Bytes.ToArray()) : entry.Value);
    }

    /// Drops the values for the next copy.
    internal void Cancel() => _next = null;

    /// Writes the prepared copy, if there is one.
    internal void Write(string folder)
    {
        try
        {
            lock (Writing)
                if (!_isClosed && Interlocked.Exchange(ref _next, null) is { } copy) StoreFile.WriteCopy(folder, copy);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("Store", $"The last good copy stays as it was: {e.Message}");
            IsOutdated = true;
        }
    }

    /// Waits for a copy in progress, and writes none after it: the next store in this folder writes to the same file.
    internal void Close()
    {
        lock (Writing) _isClosed = true;
    }
}
