namespace Fernwick;

public enum TreeStatus { Running = 1, Success = 2, Failure = 3 }

/// <summary>A step of a lesson. Each run of a lesson has its own instances.</summary>
public abstract class ATreeTask
{
    object? _screen;
    bool _isRunning;

    /// <summary>The tree that runs this step.</summary>
    protected BehaviorTree Tree { get; private set; } = null!;
    protected World World => Tree.World;

    public TreeStatus Status { get; protected set; }

    /// <summary>True if the step fails when the player goes to another screen: what it waits for can't happen there.</summary>
    protected virtual bool EndsWithScreen => true;

    /// <summary>Does the step's work. Set `Status` to `Running` if the step has to wait.</summary>
    protected abstract void OnStart();

    /// <summary>Called in each frame while the step runs.</summary>
    protected virtual TreeStatus OnUpdate() => Status;

    /// <summary>Called at the end, also after a failure.</summary>
    protected virtual void OnEnd() { }

    internal TreeStatus Tick(BehaviorTree tree)
    {
        if (!_isRunning)
        {
            (Tree, Status, _screen, _isRunning) = (tree, TreeStatus.Success, Screens.Top, true);
            OnStart();
        }
        if (Status == TreeStatus.Running) Status = OnUpdate();
        if (Status == TreeStatus.Running && EndsWithScreen && Screens.Top != _screen) Status = TreeStatus.Failure;
        if (Status != TreeStatus.Running) End();
        return Status;
    }

    internal void Abort()
    {
        if (!_isRunning) return;
        Status = TreeStatus.Failure;
        End();
    }

    void End()
    {
        _isRunning = false;
        OnEnd();
    }
}
