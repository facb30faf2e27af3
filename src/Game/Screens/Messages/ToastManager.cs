namespace Fernwick;

/// Short messages that come and go without a touch. A few are seen at a time, the newest lowest; the others wait for their turn.
public sealed class ToastManager : SingletonComponent<ToastManager>
{
    const string TweeningToastUnitPath = "UI/Common/Toast";
    const float Spacing = 14, RiseSeconds = 0.2f;

    /// Shown at once.
    readonly int _maxCount = 3;

    /// Game seconds from one to the next, at least.
    readonly float _termMin = 0.5f;

    /// The oldest first, both.
    readonly List<TweeningToastMessage> _toastUnitQueue = [];
    readonly Queue<string> _waitingToastQueue = [];
    double _lastShowTime = double.NegativeInfinity;

    bool HasRoom => _toastUnitQueue.Count < _maxCount && World.Clock.Now - _lastShowTime >= _termMin;

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    /// What can still be read isn't said again.
    public void Show(string message)
    {
        if (_toastUnitQueue.Exists(toast => toast.Message == message) || _waitingToastQueue.Contains(message)) return;
        Enabled = true;
        if (HasRoom) Start(message);
        else _waitingToastQueue.Enqueue(message);
    }

    public void Clear()
    {
        _waitingToastQueue.Clear();
        foreach (var toast in _toastUnitQueue) toast.Node.Destroy();
        _toastUnitQueue.Clear();
    }

    void Start(string message)
    {
        var toast = Template.Get(TweeningToastUnitPath).Instantiate(World, Node).Require<TweeningToastMessage>();
        toast.Show(message);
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
