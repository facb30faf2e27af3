namespace Fernwick;

public enum TreeStatus { Running = 1, Success = 2, Failure = 3 }

/// A step of a lesson. Each run of a tree has steps of its own.
public abstract class ATreeTask
{
    object? _screen;
    bool _isRunning;

    /// The tree that it works for, while it runs.
    protected BehaviorTree Tree { get; private set; } = null!;
    protected World World => Tree.World;

    public TreeStatus Status { get; protected set; }

    /// The player has gone to another screen: what this step waits for won't come any more.
    protected virtual bool EndsWithScreen => true;

    /// Does its work. A step that waits sets its status to running.
    protected abstract void OnStart();

    /// Asked once in each frame while it runs.
    protected virtual TreeStatus OnUpdate() => Status;

    /// However it ends.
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
