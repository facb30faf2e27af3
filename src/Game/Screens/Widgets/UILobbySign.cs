namespace Fernwick;

/// A sign of the fair. Where something waits for the player it is large and lit; what only goes on hangs as a charm, with no more than its picture.
public sealed class UILobbySign : Component
{
    const float SwingSeconds = 0.9f, SwingAngle = 6, ArrivalSeconds = 0.4f, LookSeconds = 0.25f, HopScale = 0.8f, GlideSeconds = 0.35f;

    internal const float LargeSize = 0.82f, CharmSize = 0.56f;
    const float CharmRankSize = 1.4f;

    /// How much of the rope each takes, so that none moves when another one calls.
    internal const float Height = 154;

    Node _quiet = null!, _lit = null!, _progress = null!, _swinging = null!;

    /// What calls without a number.
    Node _dot = null!;

    /// What only a large one says.
    readonly List<Group> _details = [];
    UIGauge _gauge = null!;
    UICountdown _countdown = null!;
    UINumberBadge _alertBadge = null!, _rankBadge = null!;

    Action<float>? _swing;
    long _endedTicks;

    /// News that have not arrived yet, and the end of those that last did.
    bool _isAwaited;
    long _arrivedTicks = -1, _hungOutFrame;

    public long EndTicks { get; private set; }

    /// How many things can be taken there.
    public int AlertCount { get; private set; }

    /// Something waits there, be it only an invitation.
    public bool IsCalling { get; private set; }

    public bool IsLarge { get; private set; } = true;

    /// On a rope all are smaller than elsewhere.
    float _size = 1;

    protected override void OnCreate() => _countdown.Ended += OnEnded;
    protected override void OnEnable() => _hungOutFrame = World.Clock.Frame;

    /// What comes next may have a time of its own.
    void OnEnded()
    {
        if (_endedTicks == EndTicks || Global.Player is not { } player) return;
        _endedTicks = EndTicks;
        Node.Require<AUILobbyIcon>().SetInfo(player);
    }

    internal void SetInfo(long endTicks, float progress, int alertCount, bool invites, int rank, string caption)
    {
        (EndTicks, AlertCount, IsCalling) = (endTicks, alertCount, alertCount > 0 || invites);
        if (caption == "") _countdown.SetEnd(endTicks);
        else _countdown.Say(caption);
        _progress.Active = progress >= 0;
        if (progress >= 0) _gauge.SetValue(progress);
        _rankBadge.SetNumber(alertCount > 0 ? 0 : rank);
        ShowCall();
    }

    void ShowCall()
    {
        (_lit.Active, _quiet.Active) = (IsLarge && IsCalling, !IsLarge || !IsCalling);
        _alertBadge.SetNumber(IsLarge ? AlertCount : 0);
        _dot.Active = IsCalling && !(IsLarge && AlertCount > 0);
        _rankBadge.Node.Scale = new(IsLarge ? 1 : CharmRankSize);
        foreach (var detail in _details) detail.Alpha = IsLarge ? 1 : 0;
    }

    /// Only a few are large at once.
    internal void Hang(bool isLarge)
    {
        (IsLarge, _size) = (isLarge, isLarge ? LargeSize : CharmSize);
        if (!_isAwaited) _swinging.Scale = new(_size);
        ShowCall();
    }

    /// Counted from the top of its rope.
    internal void HangAt(int place)
    {
        var rect = Node.Rect!;
        rect.Size = rect.Size with { Y = Height };
        rect.AnchoredPosition = new(0, Node.Parent!.Rect!.Size.Y / 2 - (place + 0.5f) * Height);
    }

    /// Where it is seen, and how large.
    internal (Vector2 Position, Vector2 Scale) Place => (_swinging.WorldPosition, _swinging.Scale);

    /// Nothing jumps while the player looks.
    internal void GlideFrom((Vector2 Position, Vector2 Scale) last)
    {
        if (last == Place || last.Scale == Vector2.Zero || _swinging.Scale == Vector2.Zero) return;
        (_swinging.WorldPosition, _swinging.Scale) = last;
        _swinging.MoveAnchoredTo(Vector2.Zero, GlideSeconds).Ease(Ease.InOutQuad);
        _swinging.ScaleTo(_size, GlideSeconds).Ease(Ease.InOutQuad);
    }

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
        else if (_isAwaited) _swinging.Scale = new(_size);
        _isAwaited = isAwaited;
    }

    /// Its content is new and about to open by itself: the eye is led to where it will be found again.
    public Wait Arrive()
    {
        var isUnseen = _isAwaited || _hungOutFrame == World.Clock.Frame;
        (_isAwaited, _arrivedTicks) = (false, EndTicks);
        return StartRoutine(ProcessArrive(isUnseen ? 0 : _size * HopScale));
    }

    IEnumerator<Wait> ProcessArrive(float scale)
    {
        World.Sounds.Play("sfx_starPath_icon_pop");
        _swinging.Scale = new(scale);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, Node);
        yield return _swinging.ScaleTo(_size, ArrivalSeconds).Ease(Ease.OutBack);
        yield return Wait.Seconds(LookSeconds);
    }

    void OnBtn() => Node.Require<AUILobbyIcon>().OnBtn();
}
