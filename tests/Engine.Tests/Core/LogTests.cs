namespace Engine.Tests.Core;

public sealed class LogTests
{
    /// Rules write some hundred thousand debug lines a second.
    [Fact]
    public void A_log_line_without_a_listener_is_never_put_together()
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
}
