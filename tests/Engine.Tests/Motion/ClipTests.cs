namespace Engine.Tests.Motion;

public class ClipTests : IDisposable
{
    readonly World _world = new(1);
    readonly Node _node, _arm;
    readonly List<string> _events = [];

    public ClipTests()
    {
        _node = new Node(_world, "node");
        _arm = new Node(_world, "arm", new Node(_world, "body", _node));
    }

    public void Dispose() => _world.Dispose();

    static Clip Clip(string name, string keys, string node = "", bool loop = false, params (float Time, string Text)[] events) => new()
    {
        Name = name,
        IsLoop = loop,
        Tracks = [new() { Node = node, Property = MotionProperty.X, Keys = Curve.Parse(keys) }],
        Events = [.. events.Select(e => new Clip.Event { Time = e.Time, Text = e.Text })],
    };

    string Frames(int count)
    {
        _events.Clear();
        for (var i = 0; i < count; i++)
        {
            _world.Step(0.1f);
            _events.Add($"{MathF.Round(_node.Position.X)},{MathF.Round(_arm.Position.X)}");
        }
        return string.Join(" ", _events);
    }

    sealed class Listener : Component
    {
        public string Heard = "";
        void OnLanded() => Heard += "landed ";
        public void OnStep(string foot) => Heard += foot + " ";
    }

    ClipPlayer Player()
    {
        var player = new ClipPlayer
        {
            Clips =
            [
                Clip("walk", "0 0, 0.4 8 Linear", loop: true, events: [(0, "start"), (0.2f, "half"), (0.4f, "end")]),
                Clip("wave", "0 0, 0.2 10 Linear, 0.3 5 Linear", "body/arm"),
                Clip("jump", "0 0, 0.3 3 Linear", events: [(0.3f, "OnLanded()"), (0.1f, "OnStep(left)")]),
            ],
        };
        player.Event += _events.Add;
        return _node.Add(player);
    }

    [Fact]
    public void A_clip_moves_nodes_by_their_path_and_tells_its_events()
    {
        var player = Player();
        Assert.False(player.IsPlaying);
        Assert.True(player.Play());
        Assert.True(player.IsPlaying);
        Assert.Equal("start 2,0 half 4,0 6,0 end start 0,0 2,0", Frames(5));
        Assert.True(player.Play("wave"));
        Assert.Equal("2,5 2,10 2,5 2,5", Frames(4));
        Assert.False(player.IsPlaying || player.Play("dance"));
        Assert.Equal(0.3f, player.LengthOf("wave"));
    }

    [Fact]
    public void A_clip_plays_backwards_from_its_end_or_jumps_there()
    {
        var player = Player();
        player.Speed = -1;
        player.Play("wave");
        Assert.Equal("0,10 0,5 0,0", Frames(3));
        Assert.False(player.IsPlaying);
        player.JumpToEnd("jump");
        Assert.False(player.IsPlaying);
        Assert.Equal("3,0", Frames(1));
        (player.IsLoop, player.Speed) = (false, 1);
        player.Play("walk");
        Assert.Equal("start 2,0 half 4,0 6,0 end 8,0", Frames(4));
        Assert.False(player.IsPlaying);
    }

    [Fact]
    public void An_event_can_call_a_method_by_its_text()
    {
        var listener = _node.Add<Listener>();
        Player().Play("jump");
        Frames(4);
        Assert.Equal("left landed ", listener.Heard);
    }

    [Fact]
    public void A_listener_may_start_another_clip()
    {
        var player = Player();
        player.Event += text => { if (text == "half") player.Play("jump"); };
        player.Play();
        Assert.Equal("start 2,0 half 0,0 OnStep(left) 1,0", Frames(3));
    }

    [Fact]
    public void Values_that_the_next_state_does_not_animate_are_restored()
    {
        _arm.Position = new(3, 0);
        var player = _node.Add(new StatePlayer
        {
            Machine = new()
            {
                States =
                [
                    new() { Name = "idle", Clip = Clip("idle", "0 1") },
                    new() { Name = "hit", Clip = Clip("hit", "0 10, 0.2 20 Linear"), Next = "idle" },
                    new() { Name = "die", Clip = Clip("die", "0 5, 0.1 50 Linear", "body/arm") },
                ],
            },
        });
        Assert.Equal("1,3", Frames(1));
        player.Play("hit");
        Assert.Equal(("hit", 10), (player.CurrentState, _node.Position.X));
        Assert.Equal("15,3 1,3", Frames(2));
        Assert.Equal("idle", player.CurrentState);
        player.Play("die", 0.5f);
        Assert.Equal("0,50 0,50", Frames(2));
        Assert.False(player.Play("dance"));
        Assert.Equal("die", player.CurrentState);
        _node.Active = false;
        Assert.Equal((new Vector2(3, 0), ""), (_arm.Position, player.CurrentState));
        _node.Active = true;
        Assert.Equal("idle", player.CurrentState);
    }
}
