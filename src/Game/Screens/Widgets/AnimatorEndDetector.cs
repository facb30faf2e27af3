namespace Fernwick;

/// Waits until the `StatePlayer` below this node has left a certain state.
public sealed class AnimatorEndDetector : Component
{
    readonly string _stateName = "";
    StatePlayer _animator = null!;
    object? _data;

    /// Raised once, with the data that was given to `StartDetect`.
    public event Action<object?>? OnEnd;

    protected override void OnCreate()
    {
        _animator = Node.Find<StatePlayer>()!;
        Enabled = false;
    }

    public void StartDetect(object? data = null) => (_data, Enabled) = (data, true);

    protected override void OnUpdate()
    {
        if (_animator.IsIn(_stateName)) return;
        Enabled = false;
        OnEnd?.Invoke(_data);
    }

    /// Stops waiting, and removes all listeners.
    public void Reset() => (OnEnd, _data, Enabled) = (null, null, false);
}
