namespace Fernwick;

/// <summary>Lists the goal icons in flight, to destroy them when the level ends. Icons that start together arrive one after another, and the counter
/// of their goal shakes only once.</summary>
public sealed class InGameFlyingGoalManager : Component
{
    /// <summary>`FlyingDurationGap`: seconds between two arrivals in a group. `Tolerance`: seconds by which this time may be longer in the same
    /// group. `FlyingGroupMaxCount`: number of icons in a group.</summary>
    const float FlyingDurationGap = 0.04f, Tolerance = 0.03f;
    const int FlyingGroupMaxCount = 8;

    readonly List<Node> _flyingGoalIconList = [];

    /// <summary>Times at which icons will arrive, by the ID of their goal.</summary>
    readonly Dictionary<int, List<double>> _arrivals = [];
    int _counterInFrame;

    public void AddFlyingGoalIcon(Node icon) => _flyingGoalIconList.Add(icon);
    public void RemoveFlyingGoalIcon(Node icon) => _flyingGoalIconList.Remove(icon);
    public int GetFlyingGoalIconCount() => _flyingGoalIconList.Count;

    protected override void OnLateUpdate() => _counterInFrame = 0;

    /// <summary>Returns the delay in seconds for the next icon of this frame.
    /// The delay grows from icon to icon, and begins again at 0 after each group.</summary>
    public float GetDelay()
    {
        if (_counterInFrame == FlyingGroupMaxCount)
        {
            _counterInFrame = 0;
            return 0;
        }
        return _counterInFrame++ * FlyingDurationGap;
    }

    /// <summary>Notes that an icon will arrive in `delay` seconds.</summary>
    public void MarkAsWillArrived(int goalID, float delay)
    {
        if (!_arrivals.TryGetValue(goalID, out var times)) _arrivals[goalID] = times = [];
        times.Add(World.Clock.Now + delay);
        times.Sort();
    }

    /// <summary>Called when an icon arrives. Returns true if the counter of the goal shakes now;
    /// false if the next icon arrives right afterwards.</summary>
    public bool CanShowEffect(int goalID)
    {
        if (!_arrivals.TryGetValue(goalID, out var times)) return true;
        if (times.Count == 0)
        {
            Log.Error("Level", "Invalid Flying Goal Effect Count");
            return true;
        }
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
