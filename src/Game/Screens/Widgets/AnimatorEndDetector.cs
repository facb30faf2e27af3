namespace Fernwick;

/// Tells once when the states below it have left one of them.
public sealed class AnimatorEndDetector : Component
{
    readonly string _stateName = "";
    StatePlayer _animator = null!;
    object? _data;

    /// Hears what was given to StartDetect.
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

    /// Whoever waits is forgotten.
    public void Reset() => (OnEnd, _data, Enabled) = (null, null, false);
}
