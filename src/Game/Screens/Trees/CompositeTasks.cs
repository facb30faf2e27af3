namespace Fernwick;

/// <summary>A step that consists of other steps.</summary>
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

/// <summary>Does its steps one after another, as long as each ends with the status `goesOnAfter`.</summary>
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

/// <summary>Does its steps one after another until one fails.</summary>
public sealed class Sequence() : AInTurn(TreeStatus.Success)
{
    internal Sequence(List<ATreeTask> tasks) : this() => _tasks = tasks;
}

/// <summary>Tries its steps one after another until one succeeds.</summary>
public sealed class Selector() : AInTurn(TreeStatus.Failure);

/// <summary>Does all its steps at the same time, until the first one ends, and takes its result.
/// A button that leads to another screen makes the other steps fail in the same frame: the success counts then.</summary>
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
