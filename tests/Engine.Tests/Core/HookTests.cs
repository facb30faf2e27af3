namespace Engine.Tests.Core;

public class HookTests
{
    sealed class Recorder(string name, List<string> events) : Component
    {
        protected override void OnCreate() => events.Add($"{name} create");
        protected override void OnEnable() => events.Add($"{name} enable");
        protected override void OnStart() => events.Add($"{name} start");
        protected override void OnUpdate() => events.Add($"{name} update");
        protected override void OnLateUpdate() => events.Add($"{name} late");
        protected override void OnDisable() => events.Add($"{name} disable");
        protected override void OnDestroy() => events.Add($"{name} destroy");
    }

    readonly List<string> _events = [];

    void Expect(string expected)
    {
        Assert.Equal(expected, string.Join(", ", _events));
        _events.Clear();
    }

    [Fact]
    public void Hooks_run_inside_the_call_that_causes_them()
    {
        using var world = new World(1);
        var parent = new Node(world, "parent");
        var node = new Node(world, "node", parent);
        node.Add(new Recorder("a", _events));
        Expect("a create, a enable");
        world.Step(0.1f);
        Expect("a start, a update, a late");
        parent.Active = false;
        Expect("a disable");
        world.Step(0.1f);
        Expect("");
        parent.Active = true;
        Expect("a enable");
        world.Step(0.1f);
        Expect("a update, a late");
        node.Destroy();
        Expect("a disable");
        Assert.True(node.IsDestroyed);
        Assert.Null(parent.Find<Recorder>());
        world.Step(0.1f);
        Expect("a destroy");
    }

    [Fact]
    public void Components_of_a_node_moved_below_an_inactive_one_are_disabled_at_once()
    {
        using var world = new World(1);
        var parking = new Node(world, "parking") { Active = false };
        var node = new Node(world, "node");
        var recorder = node.Add(new Recorder("a", _events));
        _events.Clear();
        node.SetParent(parking);
        Expect("a disable");
        Assert.True(node.Active);
        Assert.False(recorder.IsActive);
        node.SetParent(null);
        Expect("a enable");
    }

    sealed class Failing : Component
    {
        public int Updates;
        protected override void OnEnable() => throw new InvalidOperationException("enable");
        protected override void OnUpdate()
        {
            Updates++;
            throw new InvalidOperationException("update");
        }
    }

    [Fact]
    public void An_error_in_a_hook_ends_only_that_hook()
    {
        using var world = new World(1);
        var failing = new Node(world).Add<Failing>();
        new Node(world).Add(new Recorder("b", _events));
        _events.Clear();
        world.Step(0.1f);
        world.Step(0.1f);
        Assert.Equal(2, failing.Updates);
        Expect("b start, b update, b late, b update, b late");
    }

    [Fact]
    public void Components_may_come_and_go_during_an_update()
    {
        using var world = new World(1);
        var second = new Node(world, "second");
        new Node(world).Add(new Doing(() => second.Destroy()));
        second.Add(new Recorder("b", _events));
        new Node(world).Add(new Doing(() => new Node(world).Add(new Recorder("c", _events))));
        _events.Clear();
        world.Step(0.1f);
        Expect("b start, b disable, c create, c enable, c start, c late, b destroy");
    }

    sealed class Doing(Action action) : Component
    {
        protected override void OnUpdate()
        {
            action();
            Enabled = false;
        }
    }
}
