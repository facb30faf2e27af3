namespace Fernwick;

/// Steps that consist of others.
public abstract class ACompositeTask : ATreeTask
{
    protected List<ATreeTask> _tasks = [];

    protected override bool EndsWithScreen => false;
    protected override void OnStart() => Status = TreeStatus.Running;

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

    protected override TreeStatus OnUpdate()
    {
        for (; _index < _tasks.Count; _index++) if (_tasks[_index].Tick(Tree) is not TreeStatus.Success and var status) return status;
        return TreeStatus.Success;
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

    protected override TreeStatus OnUpdate()
    {
        for (; _index < _tasks.Count; _index++) if (_tasks[_index].Tick(Tree) is not TreeStatus.Failure and var status) return status;
        return TreeStatus.Failure;
    }
}

/// All at the same time, until the first has ended. Its result counts.
public sealed class FirstOf : ACompositeTask
{
    protected override TreeStatus OnUpdate()
    {
        foreach (var task in _tasks) if (task.Tick(Tree) is not TreeStatus.Running and var status) return status;
        return TreeStatus.Running;
    }
}
