namespace Engine.Tests.Core;

public sealed class LogTests
{
    /// <summary>Rules write some hundred thousand debug lines a second.</summary>
    [Fact]
    public void The_text_of_a_log_line_is_only_made_if_somebody_listens()
    {
        var (heard, made) = (new List<string>(), 0);
        void Hear(LogEntry entry) { if (entry.Category == nameof(LogTests)) heard.Add(entry.Message); }
        Log.Written += Hear;
        Log.Debug(nameof(LogTests), $"{++made,3}" + $" of {2.5f:0.00}");
        Log.Least = LogLevel.Info;
        Log.Debug(nameof(LogTests), $"{++made}");
        Log.Least = LogLevel.Debug;
        Log.Written -= Hear;
        Assert.Equal(1, made);
        Assert.Equal("  1 of 2.50", Assert.Single(heard));
    }

    /// <summary>For example, the terminal was closed, or the output goes to a file on a full disk.</summary>
    [Fact]
    public void A_line_that_cannot_be_printed_does_not_stop_the_game()
    {
        var (before, heard) = (Console.Out, 0);
        void Hear(LogEntry entry) { if (entry.Category == "Lost") heard++; }
        Log.Written += Hear;
        Console.SetOut(new ClosedTerminal());
        try
        {
            Log.Info("Lost", "Nobody reads this.");
        }
        finally
        {
            Console.SetOut(before);
            Log.Written -= Hear;
        }
        Assert.Equal(1, heard);
    }

    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? line) => throw new IOException("Input/output error");
    }
}
