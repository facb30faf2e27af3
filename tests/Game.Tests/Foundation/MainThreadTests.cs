using Fernwick;

namespace Game.Tests;

public sealed class MainThreadTests : IDisposable
{
    readonly World _world = new(1);
    readonly MainThreadHelper _helper;
    readonly List<string> _done = [];

    public MainThreadTests() => _helper = new Node(_world, "Global").Add<MainThreadHelper>();

    public void Dispose() => _world.Dispose();

    void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            _done.Add("|");
            _world.Step(0.5f);
        }
    }

    [Fact]
    public void Work_from_another_thread_runs_in_the_next_frame_and_in_order()
    {
        var other = new Thread(() =>
        {
            _helper.Run(() => _done.Add("a"));
            _helper.RunAfterFrame(2, () => _done.Add("d"));
            _helper.RunAfterFrame(0, () => _done.Add("b"));
            _helper.RunAfterFrame(1, () => _done.Add("c"));
        });
        other.Start();
        other.Join();
        Step(3);
        Assert.Equal("|abc|d|", string.Concat(_done));
    }

    [Fact]
    public void A_delay_goes_on_while_game_time_stands_still()
    {
        _world.Clock.Scale = 0;
        _helper.RunWithDelay(1, () => _done.Add("a"));
        Step(4);
        Assert.Equal("|||a|", string.Concat(_done));
    }

    [Fact]
    public void The_manager_made_last_is_the_one_in_use()
    {
        var second = new Node(_world, "Other").Add<MainThreadHelper>();
        _helper.Destroy();
        _world.Step(0);
        Assert.Same(second, MainThreadHelper.I);
        second.Node.Destroy();
        _world.Step(0);
        Assert.Null(MainThreadHelper.I);
    }
}
