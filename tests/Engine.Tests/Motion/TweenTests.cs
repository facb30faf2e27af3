namespace Engine.Tests.Motion;

public class TweenTests : IDisposable
{
    sealed class Host : Component;

    readonly World _world = new(1);
    readonly Node _node;
    readonly List<string> _events = [];

    public TweenTests() => _node = new Node(_world, "node");
    public void Dispose() => _world.Dispose();

    void Step(params ReadOnlySpan<float> frames)
    {
        foreach (var seconds in frames) _world.Step(seconds);
    }

    /// <summary>Returns the node's x after each frame of 0.1 s.</summary>
    string Frames(int count)
    {
        var places = new List<string>();
        for (var i = 0; i < count; i++)
        {
            Step(0.1f);
            places.Add($"{MathF.Round(_node.Position.X)}");
        }
        return string.Join(" ", places);
    }

    Tween MoveTo(float x, float seconds) => _node.MoveTo(new(x, 0), seconds).Ease(Ease.Linear);

    [Fact]
    public void A_tween_goes_from_the_value_of_its_first_frame_to_its_end()
    {
        var tween = MoveTo(100, 0.4f).Delay(0.1f).OnComplete(() => _events.Add("end"));
        _node.Position = new(60, 0);
        Assert.True(tween.IsPlaying);
        Assert.Equal("60 70 80 90 100 100", Frames(6));
        Assert.False(tween.IsPlaying);
        Assert.Equal(["end"], _events);
    }

    [Theory]
    [InlineData(2, false, "25 50 75 0 25 50 75 100 100")]
    [InlineData(2, true, "25 50 75 100 75 50 25 0 0")]
    [InlineData(-1, true, "25 50 75 100 75 50 25 0 25")]
    public void Loops_start_again_or_go_back_and_forth(int count, bool yoyo, string expected)
    {
        MoveTo(100, 0.4f).Loops(count, yoyo);
        Assert.Equal(expected, Frames(9));
    }

    [Fact]
    public void A_long_frame_goes_through_all_loops_in_it()
    {
        MoveTo(100, 0.04f).Loops(3).OnComplete(() => _events.Add("end"));
        Assert.Equal("50 100", Frames(2));
        Assert.Single(_events);
    }

    [Fact]
    public void The_start_and_end_of_a_tween_can_be_set()
    {
        var tween = MoveTo(20, 0.2f).From(new Vector2(0, 0));
        Assert.Equal(0, _node.Position.X);
        Assert.Equal("10", Frames(1));
        tween.SetEnd(new Vector2(200, 0));
        Assert.Equal("200", Frames(1));
    }

    [Fact]
    public void Only_real_time_runs_on_while_the_game_stands_still()
    {
        _world.Clock.Scale = 0;
        _node.RotateTo(720, 0.2f).Ease(Ease.Linear).RealTime();
        MoveTo(100, 0.2f);
        Assert.Equal("0", Frames(1));
        Assert.Equal(360, _node.Rotation, 2);
    }

    [Fact]
    public void A_kept_tween_can_be_paused_played_both_ways_and_restarted()
    {
        var tween = MoveTo(100, 0.4f).Delay(0.1f).Keep().OnComplete(() => _events.Add("end"));
        tween.Pause();
        Assert.Equal("0", Frames(1));
        tween.Play();
        Assert.Equal("0 25 50", Frames(3));
        tween.PlayBackwards();
        Assert.Equal("25 0 0", Frames(3));
        Assert.False(tween.IsPlaying);
        tween.Restart();
        Assert.Equal("0 25", Frames(2));
        tween.Restart(withDelay: false);
        Assert.Equal("25 50", Frames(2));
        tween.Rewind();
        Assert.Equal("0 0", Frames(2));
        tween.GoTo(0.3f);
        Assert.Equal(75, _node.Position.X, 3);
        Assert.False(tween.IsPlaying);
        tween.GoTo(9);
        Assert.Equal("100", Frames(1));
        Assert.Empty(_events);
        tween.Restart();
        tween.Complete();
        Assert.Equal("100", Frames(1));
        Assert.Equal(["end"], _events);
        tween.PlayBackwards();
        Assert.Equal("75", Frames(1));
        tween.Kill();
        tween.Restart();
        Assert.Equal("75", Frames(1));
        Assert.False(tween.Exists);
    }

    [Fact]
    public void An_ended_tween_is_reused_and_its_old_references_do_nothing()
    {
        var first = MoveTo(10, 0.1f);
        Step(0.1f, 0.1f);
        var second = MoveTo(100, 0.2f);
        first.Kill(complete: true);
        first.Pause();
        Assert.False(first.IsPlaying);
        Assert.True(second.IsPlaying);
        Assert.Equal("55 100", Frames(2));
    }

    [Fact]
    public void A_kill_finds_tweens_by_id_node_or_component_and_completes_only_when_asked()
    {
        var host = _node.Add<Host>();
        var other = new Node(_world);
        Tween Moving(TweenId id) => other.MoveTo(new(100, 0), 1).Id(id).OnComplete(() => _events.Add("end"));

        Tween[] tweens = [Moving(_node), Moving(_node.Id), Moving(host), Moving("host_fade"), MoveTo(100, 1), Moving(other.Id)];
        string Alive() => string.Concat(tweens.Select(t => t.Exists ? '+' : '-'));
        _world.Tweens.Kill("fade");
        Assert.Equal("++++++", Alive());
        _world.Tweens.Kill(_node.Id);
        Assert.Equal("--++++", Alive());
        _world.Tweens.Kill("host_" + "fade");
        _world.Tweens.Kill(host);
        Assert.Equal("----++", Alive());
        Assert.True(_world.Tweens.IsPlaying(_node));
        _world.Tweens.Kill(_node);
        Assert.Equal("-----+", Alive());
        Assert.Empty(_events);
        _world.Tweens.Kill(other, complete: true);
        Assert.Equal(["end"], _events);
        Assert.Equal(100, other.Position.X);
    }

    [Fact]
    public void A_tween_of_a_destroyed_node_ends_silently()
    {
        var tween = MoveTo(100, 0.2f).OnComplete(() => _events.Add("end"));
        var sequence = _node.Sequence().AppendWait(0.1f).Append(() => _events.Add("call"));
        _node.Destroy();
        Step(0.1f, 0.1f, 0.1f);
        Assert.Empty(_events);
        Assert.False(tween.Exists || sequence.Exists);
    }

    [Fact]
    public void A_completed_tween_can_be_restarted_by_its_callback()
    {
        var tween = default(Tween);
        tween = MoveTo(100, 0.2f).OnComplete(() =>
        {
            _events.Add("again");
            if (_events.Count < 2) tween.Restart();
        });
        Assert.Equal("50 0 50 100 100", Frames(5));
        Assert.Equal(2, _events.Count);

        MoveTo(0, 0.1f).OnComplete(() => throw new InvalidOperationException("broken"));
        Assert.Equal("0", Frames(1));
    }

    [Fact]
    public void A_routine_can_wait_for_a_tween()
    {
        _node.Add<Host>().StartRoutine(Steps());
        Step(0.1f, 0.1f);
        Assert.Equal(["start"], _events);
        Step(0.1f);
        Assert.Equal(["start", "end"], _events);

        IEnumerator<Wait> Steps()
        {
            _events.Add("start");
            yield return MoveTo(100, 0.2f);
            yield return default(Tween);
            _events.Add("end");
        }
    }

    [Fact]
    public void A_slow_frame_lets_no_tween_jump()
    {
        _node.RotateTo(90, 0.3f).Ease(Ease.Linear).RealTime();
        Step(5);
        Assert.Equal(30, _node.Rotation, 2);
    }

    [Fact]
    public void A_shake_ends_where_it_began()
    {
        _node.Position = new(50, 0);
        _node.Shake(new(6, 0), 0.4f);
        var offsets = new List<float>();
        for (var i = 0; i < 10; i++)
        {
            Step(0.05f);
            offsets.Add(MathF.Round(_node.Position.X - 50, 2));
        }
        Assert.Equal([5.25f, 0, -3.75f, 0, 2.25f, 0, -0.75f, 0, 0, 0], offsets);
    }

    [Fact]
    public void A_tween_along_a_path_passes_all_points()
    {
        _node.MoveAlong([new(100, 0), new(100, 100), new(0, 100)], 0.3f).Ease(Ease.Linear);
        Step(0.1f);
        Assert.InRange(Vector2.Distance(_node.Position, new(100, 0)), 0, 10);
        Step(0.1f);
        Assert.InRange(Vector2.Distance(_node.Position, new(100, 100)), 0, 10);
        Step(0.1f);
        Assert.Equal(new Vector2(0, 100), _node.Position);
    }
}
