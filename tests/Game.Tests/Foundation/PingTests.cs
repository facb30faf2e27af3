using Fernwick;

namespace Game.Tests;

/// Many callbacks wait for the cloud, which is asked once for all of them.
public sealed class PingTests : IDisposable
{
    readonly World world = new(1);
    readonly MainThreadHelper helper;
    readonly List<string> told = [];
    readonly List<int> askedAt = [];
    int seconds;
    bool answers;

    public PingTests()
    {
        helper = new Node(world, "Global").Add<MainThreadHelper>();
        helper.Ping = _ =>
        {
            askedAt.Add(seconds);
            return answers ? Task.CompletedTask : Task.FromException(new IOException("away"));
        };
    }

    public void Dispose() => world.Dispose();

    void Pass(int count)
    {
        for (var end = seconds + count; seconds < end; seconds++) world.Step(1);
    }

    void Wait(string name, float limit = 0) => helper.AddPingCallback(name, isReached => told.Add($"{name} {isReached} {seconds}"), limit);

    [Fact]
    public void Callbacks_without_a_limit_wait_until_the_cloud_answers()
    {
        Pass(5);
        Assert.Empty(askedAt);
        helper.AddPingCallback("sign", () => told.Add("sign"));
        Pass(8);
        Wait("late");
        Wait("gone");
        helper.RemovePingCallback("gone");
        Assert.Equal(-1, helper.LastPingDuration);
        answers = true;
        Pass(20);
        // Three seconds between the first tries, then four, then five.
        Assert.Equal([3, 4, 5], askedAt.Zip(askedAt.Skip(1), static (a, b) => b - a));
        Assert.Equal(["sign", $"late True {askedAt[^1]}"], told);
        Assert.InRange(helper.LastPingDuration, 0, 1);
    }

    [Fact]
    public void Callbacks_with_a_limit_are_told_that_nobody_answers()
    {
        Wait("log", 5);
        Wait("other", 100);
        Pass(30);
        Assert.Equal(["log False", "other False"], told.Select(static line => line[..line.LastIndexOf(' ')]));
        Assert.Equal(2, askedAt.Count);
    }

    [Fact]
    public void An_error_in_one_callback_does_not_stop_the_others()
    {
        using var errors = new Errors();
        answers = true;
        helper.AddPingCallback("broken", static () => throw new InvalidOperationException());
        Wait("sound");
        Pass(3);
        Assert.Single(told);
        Assert.Single(errors.Messages);
    }

    [Fact]
    public void A_callback_can_remove_others()
    {
        using var errors = new Errors();
        answers = true;
        helper.AddPingCallback("first", () => helper.RemovePingCallback("gone"));
        Wait("gone");
        Pass(3);
        Wait("later");
        Pass(3);
        Assert.StartsWith("later True", Assert.Single(told));
        Assert.Empty(errors.Messages);
    }
}
