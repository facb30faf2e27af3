namespace Fernwick;

/// <summary>Runs the tree of a lesson, one at a time. The caller holds the top dimmer;
/// this hold pauses after the first steps, until the lesson has ended.</summary>
public sealed class BehaviorTreeManager : SingletonComponent<BehaviorTreeManager>
{
    const int FramesToBegin = 3;

    BehaviorTree? _behaviorTree;
    Action? _onEnd;

    /// <summary>True from the call of `Run` until the lesson has ended.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>True while the lesson shows something. It may also wait invisibly for its moment.</summary>
    public bool IsShowing => IsRunning && _behaviorTree is { HasChanges: true };

    /// <summary>Runs a tree. One that still runs is stopped, and its `onEnd` is not called.</summary>
    public void Run(string behaviorTreePath, string topDimmerID, Action<BehaviorTree>? onLoadedBehaviorTree, Action? onEnd)
    {
        // Stop the old lesson first, which undoes its changes: the next one may change the same things.
        _behaviorTree?.Stop();
        StopRoutines();
        (IsRunning, _onEnd) = (true, onEnd);
        StartRoutine(ProcessRun(behaviorTreePath, topDimmerID, onLoadedBehaviorTree));
    }

    IEnumerator<Wait> ProcessRun(string path, string topDimmerID, Action<BehaviorTree>? onLoaded)
    {
        if (UIManager.I is { } ui) ui.TutorialCanvas.Camera!.Enabled = true;
        var node = Template.Get(path).Instantiate(World, Node);
        try
        {
            _behaviorTree = node.Get<BehaviorTree>();
            if (_behaviorTree is null) Log.Error("Tutorial", $"Load failed. path : {path}");
            else
            {
                onLoaded?.Invoke(_behaviorTree);
                _behaviorTree.Begin();
            }
            for (var i = 0; i < FramesToBegin; i++) yield return Wait.NextFrame;
            using (TopDimmer.I?.Interrupt(topDimmerID))
                while (_behaviorTree is { Status: TreeStatus.Running }) yield return Wait.NextFrame;
        }
        finally
        {
            node.Destroy();
            _behaviorTree = null;
        }
        IsRunning = false;
        if (UIManager.I is { } root) root.TutorialCanvas.Camera!.Enabled = false;
        var onEnd = _onEnd;
        _onEnd = null;
        onEnd?.Invoke();
    }

    /// <summary>Aborts the lesson that runs.</summary>
    public void Stop() => _behaviorTree?.Stop();
}
