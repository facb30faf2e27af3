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

/// One after another, as long as they end in one way.
public abstract class AInTurn(TreeStatus goesOnAfter) : ACompositeTask
{
    int _index;

    protected override void OnStart()
    {
        base.OnStart();
        _index = 0;
    }

    protected override TreeStatus OnUpdate()
    {
        for (; _index < _tasks.Count; _index++) if (_tasks[_index].Tick(Tree) is var status && status != goesOnAfter) return status;
        return goesOnAfter;
    }
}

/// Until one fails.
public sealed class Sequence() : AInTurn(TreeStatus.Success)
{
    internal Sequence(List<ATreeTask> tasks) : this() => _tasks = tasks;
}

/// The first that succeeds; those after it are not tried.
public sealed class Selector() : AInTurn(TreeStatus.Failure);

/// All at the same time, until the first has ended. Its result counts. A button that leads to another screen ends those who wait for the
/// others in the same moment: then it counts that one has succeeded.
public sealed class FirstOf : ACompositeTask
{
    protected override TreeStatus OnUpdate()
    {
        var status = TreeStatus.Running;
        foreach (var task in _tasks)
        {
            var ended = task.Tick(Tree);
            if (ended == TreeStatus.Success) return ended;
            if (ended == TreeStatus.Failure) status = ended;
        }
        return status;
    }
}
