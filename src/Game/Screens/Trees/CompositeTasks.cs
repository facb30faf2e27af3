namespace Fernwick;

/// Steps that consist of others.
public abstract class ACompositeTask : ATreeTask
{
    protected List<ATreeTask> _tasks = [];

    protected override bool EndsWithScreen => false;
    protected override void OnStart() => Status = TaskStatus.Running;

    protected override void OnEnd()
    {
        foreach (var task in _tasks) task.Abort();
    }
}

/// One after another, until one fails.
public sealed class Sequence : ACompositeTask
{
    int _index;

    public Sequence() { }
    internal Sequence(List<ATreeTask> tasks) => _tasks = tasks;

    protected override void OnStart()
    {
        base.OnStart();
        _index = 0;
    }

    protected override TaskStatus OnUpdate()
    {
        for (; _index < _tasks.Count; _index++) if (_tasks[_index].Tick(Tree) is not TaskStatus.Success and var status) return status;
        return TaskStatus.Success;
    }
}

/// The first that succeeds; those after it are not tried.
public sealed class Selector : ACompositeTask
{
    int _index;

    protected override void OnStart()
    {
        base.OnStart();
        _index = 0;
    }

    protected override TaskStatus OnUpdate()
    {
        for (; _index < _tasks.Count; _index++) if (_tasks[_index].Tick(Tree) is not TaskStatus.Failure and var status) return status;
        return TaskStatus.Failure;
    }
}

/// All at the same time, until the first has ended. Its result counts.
public sealed class FirstOf : ACompositeTask
{
    protected override TaskStatus OnUpdate()
    {
        foreach (var task in _tasks) if (task.Tick(Tree) is not TaskStatus.Running and var status) return status;
        return TaskStatus.Running;
    }
}
