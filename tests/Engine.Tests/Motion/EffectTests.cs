namespace Engine.Tests.Motion;

public class EffectTests : IDisposable
{
    readonly World _world = new(1);
    readonly Node _node;

    public EffectTests() => _node = new Node(_world, "node");
    public void Dispose() => _world.Dispose();

    void Step(int frames)
    {
        for (var i = 0; i < frames; i++) _world.Step(0.1f);
    }

    static Emitter Sparks() =>
        new() { Burst = 6, Lifetime = new(0.25f, 0.35f), Speed = new(100), Size = new(2), Gravity = new(0, -100), Drag = 1, Spin = new(-90, 90) };

    [Fact]
    public void A_burst_plays_until_its_last_particle_is_gone()
    {
        var emitter = _node.Add(Sparks());
        Assert.True(emitter.IsPlaying);
        Step(1);
        Assert.True(emitter.Bounds.Width > 2);
        Step(2);
        Assert.True(emitter.IsPlaying);
        Step(2);
        Assert.False(emitter.IsPlaying);
        emitter.Play();
        emitter.Stop();
        Assert.False(emitter.IsPlaying);
        _node.Active = false;
        _node.Active = true;
        Assert.True(emitter.IsPlaying);
    }

    [Fact]
    public void Particles_repeat_exactly_and_use_no_random_numbers_of_the_game()
    {
        var before = _world.Random.State;
        var first = _node.Add(Sparks());
        Step(2);
        Assert.Equal(before, _world.Random.State);

        using var again = new World(99);
        var second = new Node(again, "node").Add(Sparks());
        for (var i = 0; i < 2; i++) again.Step(0.1f);
        Assert.Equal(first.Bounds, second.Bounds);
    }

    [Fact]
    public void Particles_of_the_world_stay_behind_when_their_node_moves()
    {
        var own = _node.Add(Sparks());
        var free = Sparks();
        free.IsWorld = true;
        _node.Add(free);
        Step(1);
        _node.Position = new(500, 0);
        Step(1);
        Assert.InRange(own.WorldBounds.Center.X, 450, 550);
        Assert.InRange(free.WorldBounds.Center.X, -50, 50);
    }

    [Fact]
    public void An_endless_effect_can_show_all_its_particles_from_the_start()
    {
        var cold = _node.Add(new Emitter { Rate = 20, IsLoop = true, Speed = new(100), Lifetime = new(1) });
        var warm = _node.Add(new Emitter { Rate = 20, IsLoop = true, Speed = new(100), Lifetime = new(1), IsPreWarmed = true });
        Step(1);
        Assert.True(cold.Bounds.Width < 60 && warm.Bounds.Width > 120);
        Step(30);
        Assert.True(cold.IsPlaying && cold.Bounds.Width > 120);
        cold.Stop();
        Step(11);
        Assert.False(cold.IsPlaying);
    }

    [Fact]
    public void The_end_of_a_line_follows_its_target()
    {
        var target = new Node(_world) { Position = new(50, 0) };
        var line = _node.Add(new Line { Points = [new(0, 0), new(100, 0)], Width = 10 });
        Assert.Equal(new Box(0, -5, 100, 10), line.Bounds);
        line.Target = target;
        Assert.Equal(new Box(0, -5, 50, 10), line.Bounds);
        target.Position = new(0, 80);
        Assert.Equal(new Box(-5, 0, 10, 80), line.Bounds);
        target.Destroy();
        Assert.Equal(100, line.Bounds.Width);
    }

    [Fact]
    public void A_trail_follows_its_node_and_fades_when_it_rests()
    {
        var trail = _node.Add(new Trail { Lifetime = 0.35f, Width = 2 });
        _node.MoveTo(new(100, 0), 0.5f).Ease(Ease.Linear);
        Step(5);
        Assert.Equal(-60, trail.Bounds.X, 1);
        Step(4);
        Assert.Equal(0, trail.Bounds.Width);
        _node.Position = new(900, 0);
        trail.Clear();
        Step(1);
        Assert.Equal(0, trail.Bounds.Width);
    }
}
