namespace Fernwick;

/// The goal icons in flight, so that the end of a level can end them. Those that set off together arrive one after another, and their counter
/// shakes once for all.
public sealed class InGameFlyingGoalManager : Component
{
    /// Seconds from one arrival to the next, and how many follow each other before a new row begins.
    const float FlyingDurationGap = 0.04f, Tolerance = 0.03f;
    const int FlyingGroupMaxCount = 8;

    readonly List<Node> _flyingGoalIconList = [];

    /// When icons of each goal will arrive.
    readonly Dictionary<int, List<double>> _arrivals = [];
    int _counterInFrame;

    public void AddFlyingGoalIcon(Node icon) => _flyingGoalIconList.Add(icon);
    public void RemoveFlyingGoalIcon(Node icon) => _flyingGoalIconList.Remove(icon);
    public int GetFlyingGoalIconCount() => _flyingGoalIconList.Count;

    protected override void OnLateUpdate() => _counterInFrame = 0;

    /// Seconds by which the next icon of this frame is later than the first.
    public float GetDelay() => _counterInFrame++ % FlyingGroupMaxCount * FlyingDurationGap;

    public void MarkAsWillArrived(int goalID, float delay)
    {
        if (!_arrivals.TryGetValue(goalID, out var times)) _arrivals[goalID] = times = [];
        times.Add(World.Clock.Now + delay);
        times.Sort();
    }

    /// Whether the counter of a goal shakes for this arrival: not if the next one comes at once.
    public bool CanShowEffect(int goalID)
    {
        if (!_arrivals.TryGetValue(goalID, out var times) || times.Count == 0) return true;
        var time = times[0];
        times.RemoveAt(0);
        return times.Count == 0 || times[0] - time > FlyingDurationGap + Tolerance;
    }

    public void Clean()
    {
        foreach (var icon in _flyingGoalIconList) icon.Destroy();
        _flyingGoalIconList.Clear();
        _arrivals.Clear();
    }
}
