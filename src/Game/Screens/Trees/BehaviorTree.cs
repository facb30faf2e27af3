namespace Fernwick;

/// The steps of one lesson, authored in its template and taken one after another. All that
/// they change in the game is given back at the end, however it comes.
public sealed class BehaviorTree : Component
{
    readonly record struct Change(object Key, Action Undo);

    readonly List<ATreeTask> _tasks = [];
    readonly Dictionary<string, object?> _variables = [];
    readonly List<Change> _changes = [];
    Sequence _root = null!;

    /// Running until the last step is done, or one of them has failed.
    public TreeStatus Status { get; private set; }

    /// A step went wrong in a way that it will again.
    public event Action? Broke;

    /// Begins inside this call. Its variables are set before.
    public void Begin()
    {
        _root = new(_tasks);
        Status = TreeStatus.Running;
        OnUpdate();
    }

    protected override void OnUpdate()
    {
        if (Status != TreeStatus.Running) return;
        TreeStatus status;
        try
        {
            status = _root.Tick(this);
        }
        catch (Exception e)
        {
            Log.Error("Tutorial", $"{Node.Name} ended with an error.", e);
            _root.Abort();
            Broke?.Invoke();
            status = TreeStatus.Failure;
        }
        if (status != TreeStatus.Running) End(status);
    }

    protected override void OnDestroy() => Stop();

    /// Breaks it off: it has failed then.
    public void Stop()
    {
        if (Status != TreeStatus.Running) return;
        _root.Abort();
        End(TreeStatus.Failure);
    }

    void End(TreeStatus status)
    {
        Status = status;
        GiveBackAll();
    }

    // ---- variables

    public void SetVariable(string name, object? value) => _variables[name] = value;
    public T? GetVariable<T>(string name) => _variables.GetValueOrDefault(name) is T value ? value : default;

    // ---- what it has changed

    public bool HasChanges => _changes.Count > 0;

    /// Notes how to undo a change. Changes with the same key are given back together.
    public void Note(object key, Action undo) => _changes.Add(new(key, undo));

    /// False when nothing was noted under this key.
    public bool GiveBack(object key)
    {
        var before = _changes.Count;
        for (var i = _changes.Count - 1; i >= 0; i--) if (Equals(_changes[i].Key, key)) GiveBackAt(i);
        return _changes.Count < before;
    }

    public void GiveBackAll()
    {
        while (_changes.Count > 0) GiveBackAt(_changes.Count - 1);
    }

    void GiveBackAt(int index)
    {
        var change = _changes[index];
        _changes.RemoveAt(index);
        try
        {
            change.Undo();
        }
        catch (Exception e)
        {
            Log.Error("Tutorial", $"{Node.Name}: {change.Key} can't be given back.", e);
        }
    }
}
