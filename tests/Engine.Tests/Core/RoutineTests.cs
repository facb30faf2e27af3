namespace Engine.Tests.Core;

public class RoutineTests : IDisposable
{
    sealed class Host : Component;

    readonly World _world = new(1);
    readonly Host _host;
    readonly List<string> _events = [];

    public RoutineTests() => _host = new Node(_world, "host").Add<Host>();
    public void Dispose() => _world.Dispose();

    string Frames(int count, float seconds = 0.1f)
    {
        for (var i = 0; i < count; i++)
        {
            _world.Step(seconds);
            _events.Add("|");
        }
        return string.Join(" ", _events);
    }

    [Fact]
    public void The_first_step_of_a_routine_runs_inside_the_call_that_starts_it()
    {
        _host.StartRoutine(Steps());
        Assert.Equal(["1"], _events);
        Assert.Equal("1 2 | | 3 | |", Frames(4));

        IEnumerator<Wait> Steps()
        {
            _events.Add("1");
            yield return Wait.NextFrame;
            _events.Add("2");
            yield return Wait.Seconds(0.15f);
            _events.Add("3");
        }
    }

    [Fact]
    public void An_inner_routine_resumes_the_outer_one_in_the_same_frame()
    {
        _host.StartRoutine(Outer());
        Assert.Equal("a b | c d |", Frames(2));

        IEnumerator<Wait> Outer()
        {
            _events.Add("a");
            yield return Wait.Seconds(0);
            yield return Wait.For(Inner());
            _events.Add("d");
        }

        IEnumerator<Wait> Inner()
        {
            yield return Wait.NextFrame;
            _events.Add("b");
            yield return Wait.NextFrame;
            _events.Add("c");
        }
    }

    [Fact]
    public void Game_time_stands_still_at_scale_0_and_real_time_does_not()
    {
        _world.Clock.Scale = 0;
        _host.StartRoutine(After(Wait.Seconds(0.1f), "game"));
        _host.StartRoutine(After(Wait.RealSeconds(0.1f), "real"));
        Assert.Equal("| real |", Frames(2, 0.06f));
    }

    IEnumerator<Wait> After(Wait wait, string name)
    {
        yield return wait;
        _events.Add(name);
    }

    [Fact]
    public void A_routine_ends_with_its_node_but_not_with_its_component_disabled()
    {
        _host.Enabled = false;
        _host.StartRoutine(Guarded());
        Assert.Equal("step |", Frames(1));
        _host.Node.Active = false;
        Assert.Equal("step | released |", Frames(1));
        Assert.False(_host.StartRoutine(Guarded()).IsRunning);

        IEnumerator<Wait> Guarded()
        {
            try
            {
                for (; ; )
                {
                    yield return Wait.NextFrame;
                    _events.Add("step");
                }
            }
            finally
            {
                _events.Add("released");
            }
        }
    }

    [Fact]
    public void A_routine_that_stops_itself_finishes_its_step()
    {
        _host.StartRoutine(Steps());
        Assert.Equal("stopped still here released | |", Frames(2));

        IEnumerator<Wait> Steps()
        {
            try
            {
                yield return Wait.NextFrame;
                _host.StopRoutines();
                _events.Add("stopped");
                _events.Add("still here");
                yield return Wait.NextFrame;
                _events.Add("never");
            }
            finally
            {
                _events.Add("released");
            }
        }
    }

    [Fact]
    public void A_routine_goes_on_when_the_one_that_it_waits_for_fails_or_is_stopped()
    {
        _host.StartRoutine(Outer());
        Assert.Equal("after inner | | after other |", Frames(3));

        IEnumerator<Wait> Outer()
        {
            yield return Wait.For(Failing());
            _events.Add("after inner");
            var other = _host.StartRoutine(After(Wait.Seconds(100), "never"));
            _world.Post(() => _world.Post(other.Stop));
            yield return other;
            _events.Add("after other");
        }

        static IEnumerator<Wait> Failing()
        {
            yield return Wait.NextFrame;
            throw new InvalidOperationException("on purpose");
        }
    }

    [Fact]
    public void Routines_that_wait_for_the_end_of_the_frame_go_on_after_the_drawing()
    {
        _host.StartRoutine(After(Wait.EndOfFrame, "end"));
        _world.Step(0.1f, () => _events.Add("draw"));
        Assert.Equal(["draw", "end"], _events);
    }
}
