namespace Engine;

/// <summary>Plays the states of a machine on its node and those below.
/// Properties that the new state doesn't move get back the values from before any clip.</summary>
public sealed class StatePlayer : Component, IMoving
{
    readonly Dictionary<StateMachine, Dictionary<StateMachine.State, ClipRun>> _machines = [];
    Dictionary<StateMachine.State, ClipRun> _runs = [];
    StateMachine.State? _state;
    ClipRun? _run;
    long _firstFrame;

    /// <summary>Setting another machine begins with its first state.</summary>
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

    /// <summary>Name of the current state; empty if there is none.</summary>
    public string CurrentState => _state?.Name ?? "";

    /// <summary>Returns true while this is the current state and its clip is playing.</summary>
    public bool IsIn(string name) => CurrentState == name && _run is { IsPlaying: true };

    /// <summary>Seconds that the clip of the current state lasts.</summary>
    public float Length => _run?.Length ?? 0;

    protected override void OnEnable()
    {
        World.Tweens.Add(this);
        Begin();
    }

    protected override void OnDisable()
    {
        World.Tweens.Remove(this);
        Enter(null);
    }

    void Begin()
    {
        Enter(null);
        if (Machine is null) return;
        if (!_machines.TryGetValue(Machine, out _runs!)) _machines[Machine] = _runs = Bind(Machine);
        Enter(Machine.States.FirstOrDefault());
    }

    /// <summary>Prepares the clips of all states before any of them plays, because each notes the values that `Enter` restores later.</summary>
    Dictionary<StateMachine.State, ClipRun> Bind(StateMachine machine)
    {
        var bound = new Dictionary<StateMachine.State, ClipRun>();
        foreach (var state in machine.States) if (state.Clip is not null) bound[state] = new(state.Clip, Node);
        return bound;
    }

    /// <summary>Goes to a state at once. `at`: the part of its clip at which it begins.
    /// Returns false if there is no such state, or this player is not active.</summary>
    public bool Play(string name, float at = 0)
    {
        if (!IsActive || Machine?.Find(name) is not { } found) return false;
        Enter(found, at);
        return true;
    }

    /// <summary>Called in each frame. A clip that begins in this frame shows its beginning first.</summary>
    void IMoving.Move(Clock clock)
    {
        if (_run is not { IsPlaying: true }) return;
        _run.Advance(_firstFrame == clock.Frame ? 0 : clock.Delta, null);
        if (_run is { IsPlaying: false } && _state is { Next: not "" }) Play(_state.Next);
    }

    /// <summary>Changes the state. Restores the properties that the last state has moved and the new one doesn't.</summary>
    void Enter(StateMachine.State? next, float at = 0)
    {
        var left = _run;
        left?.Stop();
        (_state, _run, _firstFrame) = (next, next is null ? null : _runs.GetValueOrDefault(next), World.Clock.Frame);
        _run?.Start(at * _run.Length, next!.Clip!.IsLoop);
        if (left is null) return;
        foreach (var part in left.Parts) if (_run?.Moves(part) is not true) part.Restore();
        _run?.Show();
    }
}
