namespace Fernwick;

/// The steps of one lesson, authored in its template and done one after another. Everything that
/// they change in the game is undone at the end, however the lesson ends.
public sealed class BehaviorTree : Component
{
    readonly record struct Change(object Key, Action Undo);

    readonly List<ATreeTask> _tasks = [];
    readonly Dictionary<string, object?> _variables = [];
    readonly List<Change> _changes = [];
    Sequence _root = null!;

    /// `Running` until the last step has succeeded or any step has failed.
    public TreeStatus Status { get; private set; }

    /// Raised after an exception in a step, which would come again in the next run.
    public event Action? Broke;

    /// Runs the first steps inside this call. Set the variables before.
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

    /// Aborts the lesson, which counts as failed.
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

    /// Notes how to undo a change. Changes with the same key are undone together.
    public void Note(object key, Action undo) => _changes.Add(new(key, undo));

    /// Undoes the changes with this key. Returns false if there are none.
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
