using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>A piece of behaviour on a node. Override the hooks that you need.</summary>
public abstract class Component
{
    /// <summary>Methods of a component that the world calls.</summary>
    [Flags]
    internal enum Hook { None = 0, Update = 1, LateUpdate = 2, Start = 4, Create = 8, Enable = 16, Disable = 32, Destroy = 64 }

    static readonly ConcurrentDictionary<Type, Hook> _frameHooksOfTypes = new();

    /// <summary>Flags for the hooks `OnStart`, `OnUpdate` and `OnLateUpdate`, as far as this component overrides them. To save time, the world never
    /// calls a hook that is not overridden.</summary>
    readonly Hook _frameHooks;
    internal int UpdateSlot = -1, LateUpdateSlot = -1;
    internal bool IsCreated, IsStarted;
    Node? _node;
    bool _enabled = true;
    Routine? _routines;

    protected Component() => _frameHooks = _frameHooksOfTypes.GetOrAdd(GetType(), static type =>
        Find(type, nameof(OnStart), Hook.Start) | Find(type, nameof(OnUpdate), Hook.Update) | Find(type, nameof(OnLateUpdate), Hook.LateUpdate));

    static Hook Find(Type type, string name, Hook hook) =>
        type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType == typeof(Component) ? Hook.None : hook;

    internal bool Overrides(Hook frameHook) => (_frameHooks & frameHook) != 0;

    public Node Node { get => _node ?? throw new InvalidOperationException($"{GetType().Name} is on no node yet."); internal set => _node = value; }
    public World World => Node.World;
    public bool IsDestroyed => IsRemoved || _node is null or { IsDestroyed: true };
    internal bool IsRemoved { get; private set; }

    /// <summary>Switches the hooks of this component on and off; its routines run on.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value) return;
            _enabled = value;
            Refresh();
        }
    }

    /// <summary>True while the component is enabled and its node is active.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Called once, inside the call that makes the component, when all its fields are set.</summary>
    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }

    /// <summary>Called once, before the first update.</summary>
    protected virtual void OnStart() { }
    protected virtual void OnUpdate() { }

    /// <summary>Called after all updates, routines and tweens of the frame.</summary>
    protected virtual void OnLateUpdate() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }

    /// <summary>Runs the steps over the coming frames, the first one inside this call. On an inactive node, the routine is not started.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps)
    {
        if (!IsDestroyed && Node.IsActive) return World.Routines.Start(this, steps);
        Log.Warning("Routine", $"{this} is not active: its routine was not started.");
        var refused = new Routine(this, steps);
        refused.Stop();
        return refused;
    }

    public void StopRoutines()
    {
        // Empty the list first: a stopped routine may start a new one.
        var routine = _routines;
        _routines = null;
        while (routine is not null)
        {
            var next = routine.NextOfOwner;
            routine.NextOfOwner = null;
            routine.Stop();
            routine = next;
        }
    }

    internal void Adopt(Routine routine)
    {
        while (_routines is { IsRunning: false } ended) _routines = ended.NextOfOwner;
        routine.NextOfOwner = _routines;
        _routines = routine;
    }

    public T? Get<T>() where T : class => Node.Get<T>();

    /// <summary>Removes this component from its node. `OnDestroy` is called at the end of the frame.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        StopRoutines();
        IsRemoved = true;
        Refresh();
        Node.Remove(this);
        World.EndLater(this);
    }

    internal void Create()
    {
        if (IsCreated) return;
        IsCreated = true;
        Call(Hook.Create);
    }

    internal void End() => Call(Hook.Destroy);

    /// <summary>Calls `OnEnable` or `OnDisable` if the component has become active or inactive.</summary>
    internal void Refresh()
    {
        var active = _enabled && IsCreated && !IsDestroyed && Node.IsActive;
        if (active == IsActive) return;
        IsActive = active;
        World.Updates.SetActive(this, active);
        Call(active ? Hook.Enable : Hook.Disable);
    }

    /// <summary>Calls the hook. An exception is logged and ends only this hook.</summary>
    internal void Call(Hook hook)
    {
        try
        {
            switch (hook)
            {
                case Hook.Create: OnCreate(); break;
                case Hook.Enable: OnEnable(); break;
                case Hook.Start: OnStart(); break;
                case Hook.Update: OnUpdate(); break;
                case Hook.LateUpdate: OnLateUpdate(); break;
                case Hook.Disable: OnDisable(); break;
                case Hook.Destroy: OnDestroy(); break;
            }
        }
        catch (Exception e)
        {
            Log.Error("Component", $"{this}: error in {hook}.", e);
        }
    }

    public override string ToString() => $"{GetType().Name} on '{_node?.Path ?? "no node"}'";
}
