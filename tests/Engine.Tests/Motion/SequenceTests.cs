namespace Engine.Tests.Motion;

public class SequenceTests : IDisposable
{
    readonly World _world = new(1);
    readonly Node _node;
    readonly List<string> _events = [];

    public SequenceTests() => _node = new Node(_world, "node");
    public void Dispose() => _world.Dispose();

    string Frames(int count)
    {
        _events.Clear();
        for (var i = 0; i < count; i++)
        {
            _world.Step(0.1f);
            _events.Add($"{MathF.Round(_node.Position.X)}");
        }
        return string.Join(" ", _events);
    }

    Tween MoveTo(float x, float seconds) => _node.MoveTo(new(x, 0), seconds).Ease(Ease.Linear);
    Action Note(string text) => () => _events.Add(text);

    [Fact]
    public void Steps_follow_each_other_each_from_where_the_one_before_ended()
    {
        _node.Sequence()
            .Append(Note("a"))
            .Append(MoveTo(100, 0.2f).OnComplete(Note("there")))
            .Append(Note("b"))
            .AppendWait(0.2f)
            .Append(MoveTo(0, 0.2f).Delay(0.1f))
            .Join(_node.RotateTo(90, 0.1f))
            .OnComplete(Note("end"));
        Assert.Equal("a 50 there b 100 100 100 100 50 end 0 0", Frames(8));
        Assert.Equal(90, _node.Rotation);
    }

    [Fact]
    public void Steps_can_be_inserted_at_any_time()
    {
        _node.Sequence()
            .Insert(0.3f, Note("c"))
            .Insert(0.1f, MoveTo(100, 0.1f))
            .Insert(0.1f, Note("a"))
            .Insert(0.15f, Note("b"));
        Assert.Equal("a 0 b 100 c 100 100", Frames(4));
    }

    [Theory]
    [InlineData(false, "a 50 100 b 150 a 0 50 100 b 150 200")]
    [InlineData(true, "a 50 100 b 150 200 150 100 50 0")]
    public void A_sequence_loops_as_a_whole(bool yoyo, string expected)
    {
        _node.Sequence().Append(Note("a")).Append(MoveTo(100, 0.2f)).Append(MoveTo(200, 0.2f)).Insert(0.25f, Note("b")).Loops(2, yoyo);
        Assert.Equal(expected, Frames(8));
    }

    [Fact]
    public void A_sequence_can_play_backwards_or_jump_without_running_its_callbacks()
    {
        var sequence = _node.Sequence().Append(Note("a")).Append(MoveTo(100, 0.2f)).Append(Note("b")).Append(MoveTo(0, 0.2f)).Keep();
        sequence.GoTo(0.3f);
        Assert.Equal("50 50", Frames(2));
        sequence.PlayBackwards();
        Assert.Equal("100 50 0 0", Frames(4));
        sequence.Restart();
        Assert.Equal("a 50 b 100", Frames(2));
        sequence.Rewind();
        Assert.Equal("0", Frames(1));
    }

    [Fact]
    public void Completing_a_sequence_runs_its_remaining_steps_and_killing_it_does_not()
    {
        Tween Make() =>
            _node.Sequence().Append(MoveTo(100, 0.1f).OnComplete(Note("there"))).Append(Note("call")).Append(MoveTo(200, 0.5f))
                .OnComplete(Note("end"));
        Make().Complete();
        Assert.Equal(["there", "call", "end"], _events);
        Assert.Equal(200, _node.Position.X);
        _events.Clear();
        var step = MoveTo(7, 1);
        var sequence = _node.Sequence().Append(step).Append(Note("call"));
        sequence.Kill();
        Assert.False(step.Exists);
        Assert.Equal("200 200", Frames(2));
    }

    [Fact]
    public void A_callback_may_end_or_complete_its_own_sequence()
    {
        var sequence = default(Tween);
        sequence = _node.Sequence().Append(Note("a")).Append(() => sequence.Complete()).Append(Note("b")).Append(MoveTo(100, 1)).Append(Note("c"));
        Assert.Equal("a b c 100 100", Frames(2));
        sequence = _node.Sequence().Append(() => sequence.Kill()).Append(Note("never"));
        var other = default(Tween);
        other = _node.Sequence().Append(_node.RotateTo(9, 0).OnComplete(() => other.Kill())).Append(Note("never"));
        Assert.Equal("100 100", Frames(2));
    }

    [Fact]
    public void Callbacks_at_the_start_of_a_sequence_run_once_while_the_game_stands_still()
    {
        _world.Clock.Scale = 0;
        _node.Sequence().Append(Note("a")).AppendWait(1);
        Assert.Equal("a 0 0 0", Frames(3));
    }
}
