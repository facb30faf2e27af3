namespace Fernwick;

/// Runs the tree of a lesson, one at a time. The caller keeps the player's hands off until its first steps are done, and again from its end on.
public sealed class BehaviorTreeManager : SingletonComponent<BehaviorTreeManager>
{
    const int FramesToBegin = 3;

    BehaviorTree? _behaviorTree;
    Action? _onEnd;

    /// Until its end has been dealt with.
    public bool IsRunning { get; private set; }

    /// A lesson may also wait quietly for its moment.
    public bool IsShowing => IsRunning && _behaviorTree is { HasChanges: true };

    /// What runs replaces the tree that ran before: that one ends, without a word to its caller.
    public void Run(string behaviorTreePath, string topDimmerID, Action<BehaviorTree>? onLoadedBehaviorTree, Action? onEnd)
    {
        // It gives back what it has changed before the next one begins, which may want the same.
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

    /// Breaks off what runs.
    public void Stop() => _behaviorTree?.Stop();
}
