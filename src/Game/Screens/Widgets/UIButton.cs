namespace Fernwick;

/// Clicks when a press that began on it ends on it and was no drag. While it is pressed, it sinks.
public sealed partial class UIButton : Component, IPointerDown, IPointerHover
{
    public const float TRANSITION_TIME_DEFAULT = 0.1f;

    /// Pressed by the Return key, as long as its screen is the one on top.
    public bool IsPrimary { get; set; }
    public bool PlayDefaultBtnSound { get; set; } = true;

    /// Clicks on and on while it is held, such as an arrow that counts.
    public bool Repeats { get; set; }

    /// Seconds between two clicks then, and until it begins.
    public float RepeatSeconds { get; set; } = 0.1f;
    const float DelayBeforeRepeat = 0.4f;

    /// Its clicks come of that, until it is let go.
    public bool IsHeld { get; private set; }

    /// Only one of them is seen: what shows that it answers, and what shows that it does not.
    public Node? ObjectIfEnabled { get; set; }
    public Node? ObjectIfDisabled { get; set; }

    /// Its text: the outline goes with the colour of the button.
    public Text? Label { get; set; }

    static readonly Color disabledOutline = new(0x5B / 255f, 0x54 / 255f, 0x73 / 255f);
    Color? _labelOutline;

    public event Action? Click;

    /// Off: it looks disabled and does not answer.
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = true;

    /// The press began here, the pointer is over it now.
    bool _isStartInArea, _isInArea;

    protected override void OnCreate()
    {
        _labelOutline = Label?.OutlineColor;
        ShowState();
    }

    protected override void OnDisable()
    {
        _isStartInArea = _isInArea = false;
        SpringBackAtOnce();
    }

    void ShowState()
    {
        if (ObjectIfEnabled is { } enabled) enabled.Active = Interactable;
        if (ObjectIfDisabled is { } disabled) disabled.Active = !Interactable;
        if (_labelOutline is { } outline) Label!.OutlineColor = Interactable ? outline : disabledOutline;
    }

    public void OnPointerDown(PointerPress press)
    {
        if (!IsActive) return;
        if (!Interactable)
        {
            Refuse();
            return;
        }
        _isStartInArea = _isInArea = true;
        UpdateScale();
        PopupManager.I?.UpdateModeless();
        IsHeld = false;
        if (Repeats) StartRoutine(Repeat());
    }

    IEnumerator<Wait> Repeat()
    {
        for (var delay = DelayBeforeRepeat; ; delay = RepeatSeconds)
        {
            yield return Wait.Seconds(delay);
            if (!_isStartInArea || !Interactable || IsBlocked) yield break;
            if (!_isInArea) continue;
            IsHeld = true;
            // A finger that rests is never quite still: from now on it drags nothing.
            World.Pointer.Press.Dragged = null;
            RaiseClick();
        }
    }

    /// The press that goes on brings no more clicks.
    public void LetGo()
    {
        _isStartInArea = _isInArea = false;
        UpdateScale();
    }

    public void OnPointerEnter()
    {
        _isInArea = _isStartInArea;
        UpdateScale();
    }

    public void OnPointerExit()
    {
        _isInArea = false;
        UpdateScale();
    }

    public void OnPointerUp(PointerPress press)
    {
        var isClick = _isStartInArea && _isInArea && Interactable && !press.IsDragging && !IsHeld;
        if (Repeats) StopRoutines();
        IsHeld = false;
        LetGo();
        if (isClick) RaiseClick();
    }

    /// As a click of the pointer would.
    public void Press()
    {
        if (!IsActive || !Interactable || IsBlocked) return;
        Bounce();
        RaiseClick();
    }

    /// Its screen takes no touch.
    public bool IsBlocked
    {
        get
        {
            for (var group = Node.FindUp<Group>(); group is not null; group = group.Node.Parent?.FindUp<Group>())
                if (!group.Interactable) return true;
            return false;
        }
    }

    void RaiseClick()
    {
        if (Click is null) return;
        if (PlayDefaultBtnSound) World.Sounds.Play("sfx_common_click");
        Report();
        Click();
    }
}
