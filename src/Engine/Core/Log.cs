using System.Runtime.CompilerServices;

namespace Engine;

public enum LogLevel { Debug, Info, Warning, Error }

public readonly record struct LogEntry(LogLevel Level, string Category, string Message, Exception? Exception);

/// <summary>Writes one line per event, with a category that can be silenced. Safe from any thread.</summary>
public static class Log
{
    static readonly Lock _gate = new();
    static readonly HashSet<string> _silenced = [];

    /// <summary>Entries below this level are left out, whatever their category.</summary>
    public static LogLevel Least { get; set; }

    /// <summary>Entries below this level are not printed. `Written` is raised for them all the same.</summary>
    public static LogLevel LeastPrinted { get; set; } = LogLevel.Info;

    /// <summary>Raised for each entry that is not left out, on the thread that logged it.</summary>
    public static event Action<LogEntry>? Written;

    public static void Debug(string category, string message) => Write(new(LogLevel.Debug, category, message, null));

    /// <summary>Logs an interpolated text, which is only built if `Written` has a listener.
    /// Without one, logging each step of a game takes nearly no time.</summary>
    public static void Debug(string category, ref DebugLine line)
    {
        if (IsDebugHeard) Debug(category, line.Text.ToStringAndClear());
    }

    static bool IsDebugHeard => Least <= LogLevel.Debug && Written is not null;

    public static void Info(string category, string message) => Write(new(LogLevel.Info, category, message, null));
    public static void Warning(string category, string message) => Write(new(LogLevel.Warning, category, message, null));
    public static void Error(string category, string message, Exception? exception = null) =>
        Write(new(LogLevel.Error, category, message, exception));

    /// <summary>Leaves out the entries of this category, except errors.</summary>
    public static void Silence(string category, bool silent = true)
    {
        lock (_gate)
        {
            if (silent) _silenced.Add(category);
            else _silenced.Remove(category);
        }
    }

    static void Write(LogEntry entry)
    {
        lock (_gate)
        {
            if (entry.Level < Least || entry.Level < LogLevel.Error && _silenced.Contains(entry.Category)) return;
            if (entry.Level >= LeastPrinted) Print(entry);
        }
        Written?.Invoke(entry);
    }

    static void Print(LogEntry entry)
    {
        var output = entry.Level >= LogLevel.Warning ? Console.Error : Console.Out;
        try
        {
            output.WriteLine($"{entry.Level} [{entry.Category}] {entry.Message}{(entry.Exception is { } e ? "\n" + e : "")}");
        }
        catch (IOException)
        {
            // The terminal was closed, or the output goes to a file on a full disk. The game goes on without output.
        }
    }

    [InterpolatedStringHandler]
    public ref struct DebugLine
    {
        internal DefaultInterpolatedStringHandler Text;

        public DebugLine(int literalLength, int formattedCount, out bool isHeard)
        {
            isHeard = IsDebugHeard;
            if (isHeard) Text = new(literalLength, formattedCount);
        }

        public void AppendLiteral(string text) => Text.AppendLiteral(text);
        public void AppendFormatted<T>(T value, int alignment = 0, string? format = null) => Text.AppendFormatted(value, alignment, format);
    }
}
