namespace Fernwick;

/// <summary>The steps of one lesson, authored in its template and done one after another. Everything that
/// they change in the game is undone at the end, however the lesson ends.</summary>
public sealed class BehaviorTree : Component
{
    readonly record struct Change(object Key, Action Undo);

    readonly List<ATreeTask> _tasks = [];
    readonly Dictionary<string, object?> _variables = [];
    readonly List<Change> _changes = [];
    Sequence _root = null!;

    /// <summary>`Running` until the last step has succeeded or any step has failed.</summary>
    public TreeStatus Status { get; private set; }

    /// <summary>Raised after an exception in a step, which would come again in the next run.</summary>
    public event Action? Broke;

    /// <summary>Runs the first steps inside this call. Set the variables before.</summary>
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

    /// <summary>Aborts the lesson, which counts as failed.</summary>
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

    // ---- undoing changes

    public bool HasChanges => _changes.Count > 0;

    /// <summary>Notes how to undo a change. Changes with the same key are undone together.</summary>
    public void Note(object key, Action undo) => _changes.Add(new(key, undo));

    /// <summary>Undoes the changes with this key. Returns false if there are none.</summary>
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
