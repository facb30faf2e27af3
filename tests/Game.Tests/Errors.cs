namespace Game.Tests;

/// <summary>Collects the errors that this thread logs until it is disposed.</summary>
sealed class Errors : IDisposable
{
    readonly int _thread = Environment.CurrentManagedThreadId;

    public List<string> Messages { get; } = [];

    public Errors() => Log.Written += Note;
    public void Dispose() => Log.Written -= Note;

    void Note(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error && Environment.CurrentManagedThreadId == _thread) Messages.Add($"{entry.Message} {entry.Exception}".Trim());
    }
}
