namespace Fernwick;

/// <summary>Waits until the `StatePlayer` below this node has left a certain state.</summary>
public sealed class AnimatorEndDetector : Component
{
    readonly string _stateName = "";
    StatePlayer _animator = null!;
    object? _data;

    /// <summary>Raised once, with the data that was given to `StartDetect`.</summary>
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

    /// <summary>Stops waiting, and removes all listeners.</summary>
    public void Reset() => (OnEnd, _data, Enabled) = (null, null, false);
}
