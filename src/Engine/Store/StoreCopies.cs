using System.Diagnostics;

namespace Engine;

/// <summary>Writes copies of all values of a store. The last good copy takes the place of a damaged file.</summary>
sealed class StoreCopies
{
    /// <summary>Time between two copies. If the file is damaged, the player loses at most this much play,
    /// and the time that writing the copy takes.</summary>
    internal static readonly TimeSpan Period = TimeSpan.FromSeconds(45);

    volatile bool _isOutdated;
    long? _preparedAt;
    bool _isClosed;

    /// <summary>Values of the next copy, until `Write` takes them.</summary>
    Dictionary<string, object>? _next;

    /// <summary>Held while a copy is written.</summary>
    internal Lock Writing { get; } = new();

    /// <summary>True if a value has changed since the last copy.</summary>
    internal bool IsOutdated { get => _isOutdated; set => _isOutdated = value; }

    /// <summary>Takes the values for the next copy if one is due. They come from memory, so damage to the file can't get into the copy.</summary>
    internal void Prepare(Dictionary<string, object> values)
    {
        if (!IsOutdated || _preparedAt is { } last && Stopwatch.GetElapsedTime(last) < Period) return;
        (IsOutdated, _preparedAt) = (false, Stopwatch.GetTimestamp());
        _next = values.ToDictionary(static entry => entry.Key,
            static entry => entry.Value is Utf8 text ? new Utf8(text.Bytes.ToArray()) : entry.Value);
    }

    /// <summary>Drops the values for the next copy.</summary>
    internal void Cancel() => _next = null;

    /// <summary>Writes the prepared copy, if there is one.</summary>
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

    /// <summary>Waits for a copy in progress, and writes none after it: the next store in this folder writes to the same file.</summary>
    internal void Close()
    {
        lock (Writing) _isClosed = true;
    }
}
