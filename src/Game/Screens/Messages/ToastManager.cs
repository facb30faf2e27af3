namespace Fernwick;

/// Short messages that come and go without a touch. A few are seen at a time, the newest lowest; the others wait for their turn. Where a page has
/// given them a place, there is room for one, which goes early when the next one waits.
public sealed class ToastManager : SingletonComponent<ToastManager>
{
    public enum ToastType { Message = 1, Warning = 2 }

    sealed record ToastInfo(string Contents, ToastType Type);

    const string TweeningToastUnitPath = "UI/Common/Toast";
    const float Spacing = 14, RiseSeconds = 0.2f;

    /// Shown at once.
    readonly int _maxCount = 3;

    /// Game seconds from one to the next, at least.
    readonly float _termMin = 0.5f;

    /// Without it, a new one pushes out the oldest of a full screen.
    readonly bool _useWaitingQueue = true;

    /// Where a page wants their lowest edge, and how wide they may be there, if not in the middle of the screen.
    public Func<(Vector2 Place, float Width)?>? FindPlace { get; set; }

    /// The oldest first, both.
    readonly List<TweeningToastMessage> _toastUnitQueue = [];
    readonly List<ToastInfo> _waitingToastQueue = [];

    /// At a place of its own, beside all others.
    TweeningToastMessage? _tweeningToastMessage;
    double _lastShowTime = double.NegativeInfinity;

    public bool IsShowing => _toastUnitQueue.Count > 0;

    bool IsFull => _toastUnitQueue.Count >= (HasPlace ? 1 : _maxCount);
    bool HasPlace => FindPlace?.Invoke() is not null;
    bool IsTooEarly => World.Clock.Now - _lastShowTime < _termMin;

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    /// What can still be read isn't said again, but stays.
    public void Show(string message, ToastType type = ToastType.Message)
    {
        if (_toastUnitQueue.Exists(toast => toast.Message == message && toast.Stay())
            || _waitingToastQueue.Exists(toast => toast.Contents == message)) return;
        Enabled = true;
        var toast = new ToastInfo(message, type);
        if (IsTooEarly || IsFull && _useWaitingQueue)
        {
            _waitingToastQueue.Add(toast);
            return;
        }
        if (IsFull) RemoveAt(0);
        Start(toast);
    }

    /// What can't be done just now.
    public void Warn(string message) => Show(message, ToastType.Warning);

    /// What has just come true needs no more reading.
    public void TakeBack(string message)
    {
        _toastUnitQueue.Find(toast => toast.Message == message)?.Leave();
        _waitingToastQueue.RemoveAll(toast => toast.Contents == message);
    }

    /// Above something on the screen, at once. The next one takes its place.
    public void ShowTweeningToastMessageToWorldPos(string message, Vector2 worldPos, ToastType type = ToastType.Message) =>
        ShowTweeningToastMessage(message, Node.ToLocal(worldPos), type);

    /// From the middle of the screen, unless a place is given.
    public void ShowTweeningToastMessage(string message, Vector2 localPos = default, ToastType type = ToastType.Message)
    {
        ClearTweeningToastMessage();
        _tweeningToastMessage = Template.Get(TweeningToastUnitPath).Instantiate(World, Node).Require<TweeningToastMessage>();
        _tweeningToastMessage.ShowAt(message, type, localPos);
    }

    /// Above what the player has touched last.
    public void ShowAtTouch(string message, ToastType type = ToastType.Message) =>
        ShowTweeningToastMessageToWorldPos(message, World.Pointer.Press.Position, type);

    public void Clear()
    {
        _waitingToastQueue.Clear();
        foreach (var toast in _toastUnitQueue) toast.Node.Destroy();
        _toastUnitQueue.Clear();
        ClearTweeningToastMessage();
    }

    /// Something else is shown at its place.
    public void ClearTweeningToastMessage()
    {
        if (_tweeningToastMessage.Exists()) _tweeningToastMessage.Node.Destroy();
    }

    /// Something else has opened below that place. What they cover now is not for long.
    public void RiseAbove(Vector2 place)
    {
        if (_toastUnitQueue.Count == 0) return;
        var way = Node.ToLocal(place).Y - _toastUnitQueue[^1].Height;
        if (way > 0) foreach (var toast in _toastUnitQueue) toast.RiseBy(way, RiseSeconds);
        Hurry();
    }

    void Hurry() => _toastUnitQueue.ForEach(static toast => toast.Hurry());

    void Start(ToastInfo info)
    {
        var toast = Template.Get(TweeningToastUnitPath).Instantiate(World, Node).Require<TweeningToastMessage>();
        var room = FindPlace?.Invoke();
        if (room is { } found) toast.Node.Position = Node.ToLocal(found.Place);
        toast.Show(info.Contents, info.Type, room?.Width);
        MakeRoomAbove(toast);
        _toastUnitQueue.Add(toast);
        _lastShowTime = World.Clock.Now;
    }

    /// Where one has gone there may be room already.
    void MakeRoomAbove(TweeningToastMessage below)
    {
        for (var i = _toastUnitQueue.Count - 1; i >= 0; i--)
        {
            var (older, edge) = (_toastUnitQueue[i], below.Height + below.Node.Rect!.Size.Y + Spacing);
            if (older.Height < edge) older.RiseBy(edge - older.Height, RiseSeconds);
            below = older;
        }
    }

    void RemoveAt(int index)
    {
        _toastUnitQueue[index].Node.Destroy();
        _toastUnitQueue.RemoveAt(index);
    }

    protected override void OnUpdate()
    {
        // A short one goes before a long one that has come earlier.
        for (var i = _toastUnitQueue.Count - 1; i >= 0; i--) if (!_toastUnitQueue[i].IsRunning) RemoveAt(i);
        if (_waitingToastQueue is [var next, ..] && !IsTooEarly && !IsFull)
        {
            _waitingToastQueue.RemoveAt(0);
            Start(next);
        }
        else if (_waitingToastQueue.Count > 0 && HasPlace) Hurry();
        Enabled = _toastUnitQueue.Count + _waitingToastQueue.Count > 0;
    }
}
