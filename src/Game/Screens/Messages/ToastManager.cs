namespace Fernwick;

/// Short messages that come and go without a touch. A few are seen at a time, the newest lowest; the others wait for their turn.
public sealed class ToastManager : SingletonComponent<ToastManager>
{
    public enum ToastType { Message = 1, Warning = 2 }

    public readonly record struct ToastTypeInfo(ToastType Type, Color Color);

    readonly record struct ToastInfo(string Contents, Color Color);

    const string TweeningToastUnitPath = "UI/Common/Toast";
    const float Spacing = 14, RiseSeconds = 0.2f;

    /// Shown at once.
    readonly int _maxCount = 3;

    /// Game seconds from one to the next, at least.
    readonly float _termMin = 0.5f;
    readonly List<ToastTypeInfo> _toastTypeInfos = [];

    /// The oldest first, both.
    readonly List<TweeningToastMessage> _toastUnitQueue = [];
    readonly Queue<ToastInfo> _waitingToastQueue = [];
    double _lastShowTime = double.NegativeInfinity;
    ToastInfo _newest;

    bool HasRoom => _toastUnitQueue.Count < _maxCount && World.Clock.Now - _lastShowTime >= _termMin;

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    public void Show(string message, ToastType type = ToastType.Message) => Show(message, ColorOf(type));

    /// What can still be read isn't said again.
    public void Show(string message, Color color)
    {
        if (_toastUnitQueue.Exists(toast => toast.IsRunning && toast.Message == message) || _waitingToastQueue.Any(toast => toast.Contents == message))
            return;
        Enabled = true;
        var toast = new ToastInfo(message, color);
        // Nobody has to read the same twice.
        if (_toastUnitQueue.Count > 0 && toast == _newest) return;
        _newest = toast;
        if (HasRoom) Start(toast);
        else _waitingToastQueue.Enqueue(toast);
    }

    public void Clear()
    {
        _waitingToastQueue.Clear();
        foreach (var toast in _toastUnitQueue) toast.Node.Destroy();
        _toastUnitQueue.Clear();
    }

    Color ColorOf(ToastType type)
    {
        foreach (var info in _toastTypeInfos) if (info.Type == type) return info.Color;
        return Color.White;
    }

    void Start(ToastInfo info)
    {
        var toast = Template.Get(TweeningToastUnitPath).Instantiate(World, Node).Require<TweeningToastMessage>();
        toast.Show(info.Contents, info.Color);
        foreach (var older in _toastUnitQueue) older.RiseBy(toast.Node.Rect!.Size.Y + Spacing, RiseSeconds);
        _toastUnitQueue.Add(toast);
        _lastShowTime = World.Clock.Now;
    }

    protected override void OnUpdate()
    {
        while (_toastUnitQueue.Count > 0 && !_toastUnitQueue[0].IsRunning)
        {
            _toastUnitQueue[0].Node.Destroy();
            _toastUnitQueue.RemoveAt(0);
        }
        if (HasRoom && _waitingToastQueue.TryDequeue(out var next)) Start(next);
        Enabled = _toastUnitQueue.Count + _waitingToastQueue.Count > 0;
    }
}
