using Fernwick;

namespace Game.Tests;

/// <summary>Many callbacks wait for the cloud, which is asked once for all of them.</summary>
public sealed class PingTests : IDisposable
{
    readonly World _world = new(1);
    readonly MainThreadHelper _helper;
    readonly List<string> _told = [];
    readonly List<int> _askedAt = [];
    int _seconds;
    bool _answers;

    public PingTests()
    {
        _helper = new Node(_world, "Global").Add<MainThreadHelper>();
        _helper.Ping = _ =>
        {
            _askedAt.Add(_seconds);
            return _answers ? Task.CompletedTask : Task.FromException(new IOException("away"));
        };
    }

    public void Dispose() => _world.Dispose();

    void Pass(int count)
    {
        for (var end = _seconds + count; _seconds < end; _seconds++) _world.Step(1);
    }

    void Wait(string name, float limit = 0) => _helper.AddPingCallback(name, isReached => _told.Add($"{name} {isReached} {_seconds}"), limit);

    [Fact]
    public void Callbacks_without_a_limit_wait_until_the_cloud_answers()
    {
        Pass(5);
        Assert.Empty(_askedAt);
        _helper.AddPingCallback("sign", () => _told.Add("sign"));
        Pass(8);
        Wait("late");
        Wait("gone");
        _helper.RemovePingCallback("gone");
        Assert.Equal(-1, _helper.LastPingDuration);
        _answers = true;
        Pass(20);
        // Three seconds between the first tries, then four, then five.
        Assert.Equal([3, 4, 5], _askedAt.Zip(_askedAt.Skip(1), static (a, b) => b - a));
        Assert.Equal(["sign", $"late True {_askedAt[^1]}"], _told);
        Assert.InRange(_helper.LastPingDuration, 0, 1);
    }

    [Fact]
    public void Callbacks_with_a_limit_are_told_that_nobody_answers()
    {
        Wait("log", 5);
        Wait("other", 100);
        Pass(30);
        Assert.Equal(["log False", "other False"], _told.Select(static line => line[..line.LastIndexOf(' ')]));
        Assert.Equal(2, _askedAt.Count);
    }

    [Fact]
    public void An_error_in_one_callback_does_not_stop_the_others()
    {
        using var errors = new Errors();
        _answers = true;
        _helper.AddPingCallback("broken", static () => throw new InvalidOperationException());
        Wait("sound");
        Pass(3);
        Assert.Single(_told);
        Assert.Single(errors.Messages);
    }

    [Fact]
    public void A_callback_can_remove_others()
    {
        using var errors = new Errors();
        _answers = true;
        _helper.AddPingCallback("first", () => _helper.RemovePingCallback("gone"));
        Wait("gone");
        Pass(3);
        Wait("later");
        Pass(3);
        Assert.StartsWith("later True", Assert.Single(_told));
        Assert.Empty(errors.Messages);
    }
}
