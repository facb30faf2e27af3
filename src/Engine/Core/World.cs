using System.Collections.Concurrent;

namespace Engine;

/// <summary>Everything that one running game owns. A thread plays one world at a time; several threads play many side by side.</summary>
public sealed class World : IDisposable
{
    [ThreadStatic] static World? _current;

    /// <summary>The world that this thread plays.</summary>
    public static World Current => _current ?? throw new InvalidOperationException("This thread plays no world.");
    public static bool HasCurrent => _current is not null;

    readonly ConcurrentQueue<Action> _posted = new();
    readonly Dictionary<string, List<Node>> _tagged = [];
    readonly List<Node> _destroyedNodes = [];
    readonly List<Component> _destroyedComponents = [];

    /// <summary>Components that `Node.Visit` is calling. One list for all nodes, so that a visit allocates no memory.</summary>
    internal readonly List<Component> Visited = [];
    object?[] _services = new object?[64];
    int _lastId;

    /// <summary>Creates a world and makes it the calling thread's current one.</summary>
    public World(ulong? seed = null)
    {
        _current = this;
        Random = seed is { } s ? new(s) : new();
        Routines = new(Clock);
        Root = new(this, "World", null, true);
        Tweens = new(Clock);
        Sounds = new(Clock);
        Pointer = new(this);
        Scenes = new(this);
        DrawOrder = new(this);
        Layouts = new(this);
    }

    /// <summary>Creates a world for nodes that no game plays, such as the models of templates. The thread's current world stays as it is.</summary>
    internal static World CreateAside()
    {
        var played = _current;
        var world = new World(0);
        _current = played;
        return world;
    }

    /// <summary>Finds and loads authored files. A theme replaces this object by one that looks into the theme's folder first.</summary>
    public Resources Resources { get; set; } = Resources.Plain;

    public Clock Clock { get; } = new();
    public Rng Random { get; }
    public Node Root { get; }
    public Screen Screen { get; } = new();

    /// <summary>State of pointer and keyboard; set by the window, or by a test.</summary>
    public Input Input { get; } = new();
    public Application App { get; } = new();
    public RoutineRunner Routines { get; }
    public Tweens Tweens { get; }
    public Sounds Sounds { get; }
    public PointerEvents Pointer { get; }
    public Scenes Scenes { get; }
    public DrawOrder DrawOrder { get; }
    public Layouts Layouts { get; }
    internal Updates Updates { get; } = new();

    /// <summary>Changes whenever a node or component is added or removed, or a node changes its parent, order, layer or activity.</summary>
    internal int TreeVersion { get; private set; }
    internal void TreeChanged() => TreeVersion++;
    internal int NextId() => ++_lastId;

    /// <summary>Makes this the world of the calling thread.</summary>
    public void Enter() => _current = this;

    /// <summary>Runs one frame. `draw` is called after the late updates, and before the routines that wait for the end of the frame.</summary>
    public void Step(float seconds, Action? draw = null)
    {
        Enter();
        Clock.Advance(seconds);
        RunPosted();
        Pointer.Update();
        Updates.Update();
        Routines.Resume();
        Tweens.Update();
        Updates.LateUpdate();
        Layouts.Update();
        draw?.Invoke();
        Routines.ResumeAtEndOfFrame();
        Pointer.ReleaseInactive();
        EndDestroyed();
        Scenes.Change();
        Input.EndFrame();
    }

    // ---- work from other threads

    /// <summary>Runs the action at the start of the next frame. Any thread may call this.</summary>
    public void Post(Action action) => _posted.Enqueue(action);

    /// <summary>Does the work on another thread, then calls `done` with the result in this world's next frame.
    /// An exception goes to `failed`, or into the log.</summary>
    public void RunJob<T>(Func<T> work, Action<T> done, Action<Exception>? failed = null) => ThreadPool.QueueUserWorkItem(_ =>
    {
        try
        {
            var result = work();
            Post(() => done(result));
        }
        catch (Exception e)
        {
            Post(() =>
            {
                if (failed is not null) failed(e);
                else Log.Error("Job", "A job ended with an error.", e);
            });
        }
    });

    void RunPosted()
    {
        for (var count = _posted.Count; count > 0 && _posted.TryDequeue(out var action); count--)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Error("World", "A posted action ended with an error.", e);
            }
        }
    }

    // ---- services: one object of each type

    /// <summary>Returns the object of this type that was set, or null.</summary>
    public T? Find<T>() where T : class => Service<T>.Slot < _services.Length ? (T?)_services[Service<T>.Slot] : null;
    public T Get<T>() where T : class => Find<T>() ?? throw new InvalidOperationException($"This world has no {typeof(T).Name}.");

    /// <summary>Returns the object of this type, and makes it if there is none.</summary>
    public T GetOrMake<T>() where T : class, new()
    {
        if (Find<T>() is { } known) return known;
        var service = new T();
        Set(service);
        return service;
    }

    public void Set<T>(T? service) where T : class
    {
        if (Service<T>.Slot >= _services.Length) Array.Resize(ref _services, Service<T>.Slot * 2);
        _services[Service<T>.Slot] = service;
    }

    static int _serviceTypes;
    static class Service<T>
    {
        internal static readonly int Slot = Interlocked.Increment(ref _serviceTypes) - 1;
    }

    // ---- tags

    /// <summary>Returns the first active node with this tag, or null.</summary>
    public Node? FindTag(string tag)
    {
        if (!_tagged.TryGetValue(tag, out var nodes)) return null;
        foreach (var node in nodes) if (node.IsActive) return node;
        return null;
    }

    public List<Node> FindAllWithTag(string tag) => _tagged.TryGetValue(tag, out var nodes) ? [.. nodes.Where(static node => node.IsActive)] : [];

    internal void Retag(Node node, string before, string after)
    {
        if (before != "") _tagged[before].Remove(node);
        if (after == "") return;
        if (!_tagged.TryGetValue(after, out var nodes)) _tagged[after] = nodes = [];
        nodes.Add(node);
    }

    // ---- destroyed objects

    internal void EndLater(Node node) => _destroyedNodes.Add(node);
    internal void EndLater(Component component) => _destroyedComponents.Add(component);

    internal void EndDestroyed()
    {
        for (var i = 0; i < _destroyedComponents.Count; i++) _destroyedComponents[i].End();
        _destroyedComponents.Clear();
        for (var i = 0; i < _destroyedNodes.Count; i++) _destroyedNodes[i].End();
        _destroyedNodes.Clear();
    }

    public void Dispose()
    {
        Enter();
        foreach (var node in Root.Children.ToArray()) node.Destroy();
        EndDestroyed();
        Routines.StopAll();
        foreach (var service in _services) (service as IDisposable)?.Dispose();
        _current = null;
    }
}
