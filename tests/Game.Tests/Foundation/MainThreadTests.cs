using Fernwick;

namespace Game.Tests;

public sealed class MainThreadTests : IDisposable
{
    readonly World world = new(1);
    readonly MainThreadHelper helper;
    readonly List<string> done = [];

    public MainThreadTests() => helper = new Node(world, "Global").Add<MainThreadHelper>();

    public void Dispose() => world.Dispose();

    void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            done.Add("|");
            world.Step(0.5f);
        }
    }

    [Fact]
    public void Work_from_another_thread_runs_in_the_next_frame_and_in_order()
    {
        var other = new Thread(() =>
        {
            helper.Run(() => done.Add("a"));
            helper.RunAfterFrame(2, () => done.Add("d"));
            helper.RunAfterFrame(0, () => done.Add("b"));
            helper.RunAfterFrame(1, () => done.Add("c"));
        });
        other.Start();
        other.Join();
        Step(3);
        Assert.Equal("|abc|d|", string.Concat(done));
    }

    [Fact]
    public void A_delay_passes_while_the_clock_stands()
    {
        world.Clock.Scale = 0;
        helper.RunWithDelay(1, () => done.Add("a"));
        Step(4);
        Assert.Equal("|||a|", string.Concat(done));
    }

    [Fact]
    public void The_last_manager_made_is_the_registered_one()
    {
        var second = new Node(world, "Other").Add<MainThreadHelper>();
        helper.Destroy();
        world.Step(0);
        Assert.Same(second, MainThreadHelper.I);
        second.Node.Destroy();
        world.Step(0);
        Assert.Null(MainThreadHelper.I);
    }
}
