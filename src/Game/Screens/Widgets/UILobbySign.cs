namespace Fernwick;

/// <summary>A sign with an icon at the fair. Only a few signs with something for the player are large and lit.
/// Small ones show their picture, and a dot if something waits there.</summary>
public sealed class UILobbySign : Component
{
    const float SwingSeconds = 0.9f, SwingAngle = 6, ArrivalSeconds = 0.4f, LookSeconds = 0.25f, HopScale = 0.8f, GlideSeconds = 0.35f;

    /// <summary>Scales of a large and of a small sign, and of the player's place on a small one.</summary>
    internal const float LargeSize = 0.82f, SmallSize = 0.56f;
    const float SmallRankSize = 1.4f;

    /// <summary>Length of the rope that each sign takes. It is always the same, so that no sign moves when another one grows.</summary>
    internal const float Height = 154;

    Node _quiet = null!, _lit = null!, _progress = null!, _swinging = null!;

    /// <summary>Shown if the sign calls the player without a number.</summary>
    Node _dot = null!;

    /// <summary>Shown only on a large sign.</summary>
    readonly List<Group> _details = [];
    UIGauge _gauge = null!;
    UICountdown _countdown = null!;
    UINumberBadge _alertBadge = null!, _rankBadge = null!;

    Action<float>? _swing;
    long _endedTicks;

    /// <summary>`_isAwaited`: true while the sign is hidden until its content is announced.
    /// `_arrivedTicks`: end of the period that was announced last.</summary>
    bool _isAwaited;
    long _arrivedTicks = -1, _enabledFrame;

    public long EndTicks { get; private set; }

    /// <summary>Number of things that can be taken there.</summary>
    public int AlertCount { get; private set; }

    /// <summary>True if something waits there, even if it is only an invitation.</summary>
    public bool IsCalling { get; private set; }

    public bool IsLarge { get; private set; } = true;

    /// <summary>Scale of the sign, smaller on a rope than elsewhere.</summary>
    float _size = 1;

    protected override void OnCreate() => _countdown.Ended += OnEnded;
    protected override void OnEnable() => _enabledFrame = World.Clock.Frame;

    /// <summary>Updates the icon when its time is over: the content may have begun its next period, with another end.</summary>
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
        _rankBadge.Node.Scale = new(IsLarge ? 1 : SmallRankSize);
        foreach (var detail in _details) detail.Alpha = IsLarge ? 1 : 0;
    }

    /// <summary>Makes the sign large or small. Only a few are large at the same time.</summary>
    internal void SetLarge(bool isLarge)
    {
        (IsLarge, _size) = (isLarge, isLarge ? LargeSize : SmallSize);
        if (!_isAwaited) _swinging.Scale = new(_size);
        ShowCall();
    }

    /// <summary>Puts the sign at its place, counted from the top of the rope.</summary>
    internal void HangAt(int place)
    {
        var rect = Node.Rect!;
        rect.Size = rect.Size with { Y = Height };
        rect.AnchoredPosition = new(0, Node.Parent!.Rect!.Size.Y / 2 - (place + 0.5f) * Height);
    }

    /// <summary>Position and scale at which the sign is visible.</summary>
    internal (Vector2 Position, Vector2 Scale) Place => (_swinging.WorldPosition, _swinging.Scale);

    /// <summary>Glides from its last place to the new one, so that nothing jumps.</summary>
    internal void GlideFrom((Vector2 Position, Vector2 Scale) last)
    {
        if (last == Place || last.Scale == Vector2.Zero || _swinging.Scale == Vector2.Zero) return;
        (_swinging.WorldPosition, _swinging.Scale) = last;
        _swinging.MoveAnchoredTo(Vector2.Zero, GlideSeconds).Ease(Ease.InOutQuad);
        _swinging.ScaleTo(_size, GlideSeconds).Ease(Ease.InOutQuad);
    }

    /// <summary>Lets the sign swing, when something has arrived there or when the sign calls the player.</summary>
    public Tween Swing()
    {
        _swinging.Rotation = 0;
        // Created only once: a lit sign swings every few seconds for hours, which must not leave garbage.
        _swing ??= part => _swinging.Rotation = SwingAngle * TweenExtensions.SwingAt(part);
        return _swinging.Count(0, 1, SwingSeconds, _swing).Ease(Ease.Linear);
    }

    /// <summary>`isAwaited`: hides the sign until its content is announced, but only once for each period of the content.</summary>
    internal void Await(bool isAwaited)
    {
        isAwaited &= _arrivedTicks != EndTicks;
        if (isAwaited) _swinging.Scale = Vector2.Zero;
        else if (_isAwaited && Node.IsActive && !PageManager.I.IsCurtainDrawn) Arrive();
        // If nobody sees the fair, the sign appears without animation.
        else if (_isAwaited) _swinging.Scale = new(_size);
        _isAwaited = isAwaited;
    }

    /// <summary>Shows the sign appear, before its content opens by itself, so that the player finds the content again.</summary>
    public Wait Arrive()
    {
        var isUnseen = _isAwaited || _enabledFrame == World.Clock.Frame;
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
