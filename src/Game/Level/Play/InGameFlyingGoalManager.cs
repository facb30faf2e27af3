namespace Fernwick;

/// The goal icons in flight. Of those that say when they will land, only the last of a close run shakes its counter.
public sealed class InGameFlyingGoalManager : Component
{
    const float SMALL_DURATION = 0.03f;

    readonly List<Node> _flyingGoalIconList = [];
    readonly Dictionary<int, List<double>> _arrivals = [];
    float _accumulatedDelay;
    int _counterInFrame;

    static ScriptableConstData Constants => World.Current.Get<InGameManager>().ConstData;

    public void AddFlyingGoalIcon(Node icon) => _flyingGoalIconList.Add(icon);
    public void RemoveFlyingGoalIcon(Node icon) => _flyingGoalIconList.Remove(icon);
    public int GetFlyingGoalIconCount() => _flyingGoalIconList.Count;

    /// Asked by the counter when an icon lands.
    public bool CanShowEffect(int goalID)
    {
        if (!_arrivals.TryGetValue(goalID, out var times) || times.Count == 0) return true;
        var time = times.PopAt(0);
        return times.Count == 0 || times[0] - time > Constants.flyingDurationGap + SMALL_DURATION;
    }

    public void Clean()
    {
        foreach (var icon in _flyingGoalIconList) icon.Destroy();
        _flyingGoalIconList.Clear();
        _arrivals.Clear();
    }

    protected override void OnLateUpdate() => (_accumulatedDelay, _counterInFrame) = (0, 0);
}
