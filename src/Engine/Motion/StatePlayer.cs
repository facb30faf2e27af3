namespace Engine;

/// Plays the states of a machine on the nodes from its own down. What a state leaves out rests as it was at first.
public sealed class StatePlayer : Component, IMoving
{
    struct Layer
    {
        internal StateMachine.State? State;
        internal ClipRun? Run;
        internal long FirstFrame;
    }

    readonly Dictionary<StateMachine, Dictionary<StateMachine.State, ClipRun>> machines = [];
    readonly HashSet<string> triggers = [], flags = [];
    Layer[] layers = [];
    Dictionary<StateMachine.State, ClipRun> runs = [];

    /// Another machine begins in its first states.
    public StateMachine? Machine
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (IsActive) Begin();
        }
    }

    public float Speed { get; set; } = 1;

    /// Told the texts of the clips' events.
    public event Action<string>? Event;

    /// Told the name of each state that begins or ends.
    public event Action<string>? Entered;
    public event Action<string>? Exited;

    public string CurrentState(int layer = 0) => layer < layers.Length ? layers[layer].State?.Name ?? "" : "";

    /// The lengths of its clip that the state has lasted: 1 after the first time, and on it counts.
    public float Progress(int layer = 0) => layer < layers.Length ? layers[layer].Run?.Progress ?? 1 : 1;

    /// Seconds that the clip of the current state lasts.
    public float Length(int layer = 0) => layer < layers.Length ? layers[layer].Run?.Length ?? 0 : 0;

    protected override void OnEnable()
    {
        World.Tweens.Add(this);
        Begin();
    }

    protected override void OnDisable()
    {
        World.Tweens.Remove(this);
        LeaveAll();
    }

    void Begin()
    {
        LeaveAll();
        triggers.Clear();
        flags.Clear();
        if (Machine is null) return;

        if (!machines.TryGetValue(Machine, out runs!)) machines[Machine] = runs = Bind(Machine);
        var count = 0;
        foreach (var state in Machine.States) count = Math.Max(count, state.Layer + 1);
        if (layers.Length != count) layers = new Layer[count];
        foreach (var state in Machine.States) if (layers[state.Layer].State is null) Enter(state, 0);
    }

    /// All at once, while everything is as it was at first.
    Dictionary<StateMachine.State, ClipRun> Bind(StateMachine machine)
    {
        var bound = new Dictionary<StateMachine.State, ClipRun>();
        foreach (var state in machine.States) if (state.Clip is not null) bound[state] = new(state.Clip, Node);
        return bound;
    }

    // ---- commands

    /// Goes to a state at once, at a part of its clip. False when it can't.
    public bool Play(string state, float at = 0)
    {
        if (!IsActive || Machine?.Find(state) is not { } found) return false;
        Enter(found, at);
        return true;
    }

    /// Takes the transition that waits for it, or goes to the state of this name; else it stays set until a transition uses it.
    public void SetTrigger(string trigger)
    {
        if (!IsActive || Machine is null) return;
        triggers.Add(trigger);
        Decide();
        if (!triggers.Contains(trigger) || Machine.Transitions.Exists(t => t.Trigger == trigger)) return;
        triggers.Remove(trigger);
        Play(trigger);
    }

    public void SetFlag(string flag, bool value)
    {
        if (!IsActive || !(value ? flags.Add(flag) : flags.Remove(flag))) return;
        Decide();
    }

    /// Moves on by so much time; 0 only looks whether another state is due.
    public void Advance(float seconds) => Advance(seconds, -1);

    void IMoving.Move(Clock clock)
    {
        foreach (var layer in layers)
        {
            if (layer.Run is not { IsPlaying: true }) continue;
            Advance(clock.Delta, clock.Frame);
            return;
        }
    }

    /// What began in this frame shows its beginning in this frame.
    void Advance(float seconds, long frame)
    {
        for (var i = 0; i < layers.Length; i++)
            if (layers[i] is { Run: { IsPlaying: true } run } layer)
                run.Advance(layer.FirstFrame == frame ? 0 : seconds * Speed * layer.State!.Speed, Event);
        Decide();
    }

    // ---- from state to state

    void Decide()
    {
        // As many steps as there are states are enough, and flags that contradict each other can't hold up the game.
        for (var steps = Machine?.States.Count ?? 0; steps > 0 && FindNext() is { } next; steps--) Enter(next, 0);
    }

    StateMachine.State? FindNext()
    {
        foreach (var transition in Machine!.Transitions)
        {
            if (Machine.Find(transition.To) is not { } next || !Applies(transition, next)) continue;
            triggers.Remove(transition.Trigger);
            return next;
        }
        foreach (var layer in layers)
            if (layer is { State.Next: not "", Run: not { IsPlaying: true } }) return Machine.Find(layer.State.Next);
        return null;
    }

    bool Applies(StateMachine.Transition transition, StateMachine.State next)
    {
        var now = layers[next.Layer];
        if (transition.From != "" && transition.From != now.State?.Name) return false;
        if (transition.Trigger == "" ? now.State == next : !triggers.Contains(transition.Trigger)) return false;
        if ((transition.If != "" && !flags.Contains(transition.If)) || flags.Contains(transition.Unless)) return false;
        return transition.ExitTime <= 0 || (now.Run?.Progress ?? 1) >= transition.ExitTime;
    }

    void Enter(StateMachine.State state, float at)
    {
        var left = layers[state.Layer];
        left.Run?.Stop();
        var run = runs.GetValueOrDefault(state);
        layers[state.Layer] = new() { State = state, Run = run, FirstFrame = World.Clock.Frame };
        run?.Start(at * run.Length, state.Clip!.IsLoop);
        Rest(left);
        if (left.State is not null) Exited?.Invoke(left.State.Name);
        if (layers[state.Layer].State == state) Entered?.Invoke(state.Name);
    }

    /// Gives back what the layer moved and no other one moves now.
    void Rest(Layer left)
    {
        if (left.Run is null) return;
        foreach (var part in left.Run.Parts) if (!Array.Exists(layers, layer => layer.Run?.Moves(part) ?? false)) part.Restore();
        foreach (var layer in layers) layer.Run?.Show();
    }

    void LeaveAll()
    {
        for (var i = 0; i < layers.Length; i++)
        {
            var left = layers[i];
            if (left.State is null) continue;
            layers[i] = default;
            left.Run?.Stop();
            Rest(left);
            Exited?.Invoke(left.State.Name);
        }
    }
}
