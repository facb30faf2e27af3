using Fernwick;

namespace Game.Tests;

public class FlyingGoalTests
{
    const int Goal = 1;

    /// <summary>Icons fly in rows of eight. The counter shakes when the last one of a row has arrived.</summary>
    [Fact]
    public void Icons_that_leave_together_arrive_one_after_another()
    {
        using var world = new World(1);
        var flying = new Node(world).Add<InGameFlyingGoalManager>();
        var delays = Enumerable.Range(0, 10).Select(_ => flying.GetDelay()).ToArray();
        Assert.Equal(delays[..8].Order().Distinct(), delays[..8]);
        Assert.Equal([0, 0], delays[8..]);

        foreach (var delay in delays[..8]) flying.MarkAsWillArrived(Goal, delay);
        Assert.Equal([.. Enumerable.Repeat(false, 7), true], delays[..8].Select(_ => flying.CanShowEffect(Goal)));
        world.Step(1 / 60f);
        Assert.Equal(0, flying.GetDelay());
    }
}
