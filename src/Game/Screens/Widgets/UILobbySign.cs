namespace Fernwick;

/// A sign on a rope of the fair. It is lit when something waits for the player there.
public sealed class UILobbySign : Component
{
    const float SwingSeconds = 0.9f, SwingAngle = 6, ArrivalSeconds = 0.4f, LookSeconds = 0.25f, HopScale = 0.8f;

    /// Of what only waits for its next time.
    const float DoneSize = 0.8f;

    Node _quiet = null!, _lit = null!, _progress = null!, _swinging = null!;

    /// All is done there, and the time is that of what comes next.
    Node _done = null!;
    UIGauge _gauge = null!;
    UICountdown _countdown = null!;
    UINumberBadge _alertBadge = null!, _rankBadge = null!;

    Action<float>? _swing;
    long _endedTicks;

    /// News that have not arrived yet, and the end of those that last did.
    bool _isAwaited;
    long _arrivedTicks = -1, _hungOutFrame;

    public long EndTicks { get; private set; }
    public int AlertCount { get; private set; }

    /// Only a few may be lit at once.
    public bool IsLit
    {
        get => _lit.Active;
        set => (_lit.Active, _quiet.Active) = (value, !value);
    }

    protected override void OnCreate() => _countdown.Ended += OnEnded;
    protected override void OnEnable() => _hungOutFrame = World.Clock.Frame;

    /// What comes next may have a time of its own.
    void OnEnded()
    {
        if (_endedTicks == EndTicks || Global.Player is not { } player) return;
        _endedTicks = EndTicks;
        Node.Require<AUILobbyIcon>().SetInfo(player);
    }

    internal void SetInfo(long endTicks, float progress, int alertCount, int rank, string caption)
    {
        (EndTicks, AlertCount) = (endTicks, alertCount);
        if (caption == "") _countdown.SetEnd(endTicks);
        else _countdown.Say(caption);
        _progress.Active = progress >= 0;
        if (progress >= 0) _gauge.SetValue(progress);
        SetDone(progress >= 1 && alertCount == 0);
        _alertBadge.SetNumber(alertCount);
        _rankBadge.SetNumber(alertCount > 0 ? 0 : rank);
    }

    void SetDone(bool isDone)
    {
        if (_done.Active == isDone) return;
        _done.Active = isDone;
        if (!_isAwaited) _swinging.Scale = new(Size);
    }

    float Size => _done.Active ? DoneSize : 1;

    /// Something has arrived, or wants to be seen.
    public Tween Swing()
    {
        _swinging.Rotation = 0;
        // A lit one swings every few seconds, as long as nobody touches it: it shall leave nothing behind.
        _swing ??= part => _swinging.Rotation = SwingAngle * TweenExtensions.SwingAt(part);
        return _swinging.Count(0, 1, SwingSeconds, _swing).Ease(Ease.Linear);
    }

    /// What is new keeps out of sight until it arrives, once; nothing has to wait when all others are there.
    internal void Await(bool isAwaited)
    {
        isAwaited &= _arrivedTicks != EndTicks;
        if (isAwaited) _swinging.Scale = Vector2.Zero;
        else if (_isAwaited && Node.IsActive && !PageManager.I.IsCurtainDrawn) Arrive();
        // While nobody looks at the fair it simply hangs there.
        else if (_isAwaited) _swinging.Scale = new(Size);
        _isAwaited = isAwaited;
    }

    /// Its content is new and about to open by itself: the eye is led to where it will be found again.
    public Wait Arrive()
    {
        var isUnseen = _isAwaited || _hungOutFrame == World.Clock.Frame;
        (_isAwaited, _arrivedTicks) = (false, EndTicks);
        return StartRoutine(ProcessArrive(isUnseen ? 0 : HopScale));
    }

    IEnumerator<Wait> ProcessArrive(float scale)
    {
        World.Sounds.Play("sfx_starPath_icon_pop");
        _swinging.Scale = new(scale);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, Node);
        yield return _swinging.ScaleTo(Size, ArrivalSeconds).Ease(Ease.OutBack);
        yield return Wait.Seconds(LookSeconds);
    }

    void OnBtn() => Node.Require<AUILobbyIcon>().OnBtn();
}
