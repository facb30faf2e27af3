namespace Engine.Tests.Motion;

public class TweenAnimationTests : IDisposable
{
    readonly World _world = new(1);
    readonly Node _node;
    int _completed;

    public TweenAnimationTests() => _node = new Node(_world, "node");
    public void Dispose() => _world.Dispose();

    TweenAnimation Add(TweenAnimation animation)
    {
        animation.Property = MotionProperty.X;
        animation.Ease = Ease.Linear;
        animation.Completed += () => _completed++;
        return _node.Add(animation);
    }

    string Frames(int count)
    {
        var places = new List<string>();
        for (var i = 0; i < count; i++)
        {
            _world.Step(0.1f);
            places.Add($"{MathF.Round(_node.Position.X)}");
        }
        return string.Join(" ", places);
    }

    [Fact]
    public void A_replay_starts_from_the_current_value_or_goes_from_and_to_the_given_ones()
    {
        var animation = Add(new() { To = 100, Duration = 0.2f });
        Assert.Equal("0 0", Frames(2));
        animation.Replay();
        Assert.True(animation.IsPlaying);
        Assert.Equal("50 100 100", Frames(3));
        animation.Replay(to: 300);
        Assert.Equal("200 300", Frames(2));
        animation.Replay(from: 0);
        Assert.Equal("50", Frames(1));
        animation.Replay(from: 20, to: 0);
        Assert.Equal("10 0", Frames(2));
        Assert.Equal(3, _completed);
    }

    [Fact]
    public void A_restart_repeats_the_animation_from_the_same_start_with_its_delay()
    {
        var animation = Add(new() { To = 100, Duration = 0.2f, Delay = 0.1f });
        animation.Restart();
        Assert.Equal("0 50 100", Frames(3));
        animation.Restart();
        Assert.Equal("0 50", Frames(2));
        animation.Pause();
        Assert.Equal("50", Frames(1));
        animation.Play();
        Assert.Equal("100", Frames(1));
        animation.PlayBackwards();
        Assert.Equal("50 0", Frames(2));
        animation.GoTo(0.05f);
        Assert.Equal("25", Frames(1));
        Assert.False(animation.IsPlaying);
    }

    [Fact]
    public void An_animation_without_a_start_or_end_uses_the_current_value()
    {
        _node.Position = new(40, 0);
        var animation = Add(new() { From = 0, Duration = 0.2f });
        animation.Play();
        Assert.Equal(0, _node.Position.X);
        Assert.Equal("20 40", Frames(2));
        (animation.From, animation.To) = (null, 10);
        animation.Replay();
        Assert.Equal("25 10", Frames(2));
    }

    [Fact]
    public void An_automatic_animation_plays_whenever_enabled_and_restores_its_start()
    {
        _node.Position = new(10, 0);
        Add(new() { To = 30, Duration = 0.2f, Loops = -1, IsYoyo = true, AutoPlay = true });
        Assert.Equal("20 30 20", Frames(3));
        _node.Active = false;
        Assert.Equal("10 10", Frames(2));
        _node.Active = true;
        Assert.Equal("20 30", Frames(2));
    }

    [Fact]
    public void Several_animations_can_form_a_sequence_and_be_replayed()
    {
        var first = Add(new() { To = 100, Duration = 0.1f });
        var second = Add(new() { To = 0, Duration = 0.2f });
        var done = false;
        _node.Sequence().Append(first.Build()).Append(second.Build()).OnComplete(() => done = true);
        Assert.Equal("100 50 0", Frames(3));
        Assert.True(done);
        second.Replay(to: 80);
        Assert.Equal("40", Frames(1));
    }
}
