namespace Fernwick;

/// <summary>Shows short messages that come and go by themselves. A few are shown at a time, the newest lowest; the others wait.
/// If a page has given them a place (`FindPlace`), there is room for one only, which leaves early if the next one waits.</summary>
public sealed class ToastManager : SingletonComponent<ToastManager>
{
    public enum ToastType { Message = 1, Warning = 2 }

    sealed record ToastInfo(string Contents, ToastType Type);

    const string TweeningToastUnitPath = "UI/Common/Toast";
    const float Spacing = 14, RiseSeconds = 0.2f;

    /// <summary>Number of messages that are shown together.</summary>
    readonly int _maxCount = 3;

    /// <summary>Shortest time from one message to the next, in game seconds.</summary>
    readonly float _termMin = 0.5f;

    /// <summary>False if a new message replaces the oldest one when there is no room left, instead of waiting.</summary>
    readonly bool _useWaitingQueue = true;

    /// <summary>Returns the place of the messages on this page, by their lower edge, and their greatest width there;
    /// null for the middle of the screen.</summary>
    public Func<(Vector2 Place, float Width)?>? FindPlace { get; set; }

    /// <summary>Both lists begin with the oldest message.</summary>
    readonly List<TweeningToastMessage> _toastUnitQueue = [];
    readonly List<ToastInfo> _waitingToastQueue = [];

    /// <summary>Message at a given place, such as above the last touch; null if there is none. It takes no room from the other messages.</summary>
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

    /// <summary>Shows a message. If it is still shown or waits already, it only stays longer.</summary>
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

    /// <summary>Shows a message about something that can't be done now.</summary>
    public void Warn(string message) => Show(message, ToastType.Warning);

    /// <summary>Removes a message that is no longer true.</summary>
    public void TakeBack(string message)
    {
        _toastUnitQueue.Find(toast => toast.Message == message)?.Leave();
        _waitingToastQueue.RemoveAll(toast => toast.Contents == message);
    }

    /// <summary>Shows a message at once, above this place in the world. It replaces the last one of this kind.</summary>
    public void ShowTweeningToastMessageToWorldPos(string message, Vector2 worldPos, ToastType type = ToastType.Message) =>
        ShowTweeningToastMessage(message, Node.ToLocal(worldPos), type);

    /// <summary>Shows a message at once, above this place on the screen (its middle if none is given).
    /// It replaces the last one of this kind.</summary>
    public void ShowTweeningToastMessage(string message, Vector2 localPos = default, ToastType type = ToastType.Message)
    {
        ClearTweeningToastMessage();
        _tweeningToastMessage = Template.Get(TweeningToastUnitPath).Instantiate(World, Node).Require<TweeningToastMessage>();
        _tweeningToastMessage.ShowAt(message, type, localPos);
    }

    /// <summary>Shows a message at once, above the last touch.</summary>
    public void ShowAtTouch(string message, ToastType type = ToastType.Message) =>
        ShowTweeningToastMessageToWorldPos(message, World.Pointer.Press.Position, type);

    public void Clear()
    {
        _waitingToastQueue.Clear();
        foreach (var toast in _toastUnitQueue) toast.Node.Destroy();
        _toastUnitQueue.Clear();
        ClearTweeningToastMessage();
    }

    /// <summary>Removes the message that was shown at a given place.</summary>
    public void ClearTweeningToastMessage()
    {
        if (_tweeningToastMessage.Exists()) _tweeningToastMessage.Node.Destroy();
    }

    /// <summary>Moves the messages above this place, where something else has opened.</summary>
    public void RiseAbove(Vector2 place)
    {
        if (_toastUnitQueue.Count == 0) return;
        var way = Node.ToLocal(place).Y + Spacing - _toastUnitQueue[^1].Height;
        if (way > 0) foreach (var toast in _toastUnitQueue) toast.RiseBy(way, RiseSeconds);
    }

    /// <summary>Makes the messages leave soon.</summary>
    public void Hurry() => _toastUnitQueue.ForEach(static toast => toast.Hurry());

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

    /// <summary>Moves older messages up only if they are in the way: a message that has gone may have left enough room.</summary>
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
        // A short message may end before a longer one that came earlier.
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
