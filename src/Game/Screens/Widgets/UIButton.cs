namespace Fernwick;

/// Raises `Click` when a press begins and ends on the button and was no drag. Sinks while it is pressed. Ignores the second tap of a double tap: it
/// would undo the first one, or hit what lies below a popup that the first one has closed.
public sealed partial class UIButton : Component, IPointerDown, IPointerHover
{
    public const float TransitionTimeDefault = 0.1f;

    /// True if the Return key presses this button while its screen is the top one.
    public bool IsPrimary { get; set; }
    public bool PlayDefaultBtnSound { get; set; } = true;

    /// True if the button keeps clicking while it is held, such as an arrow that counts.
    public bool Repeats { get; set; }

    /// `RepeatSeconds`: time between two clicks of a held button. `DelayBeforeRepeat`: time before the first one.
    public float RepeatSeconds { get; set; } = 0.1f;
    const float DelayBeforeRepeat = 0.4f;

    /// True once holding the button has caused a click, until it is let go.
    public bool IsHeld { get; private set; }

    /// Nodes that are shown while the button is enabled, and while it is disabled.
    public Node? ObjectIfEnabled { get; set; }
    public Node? ObjectIfDisabled { get; set; }

    /// Text of the button. Its outline changes with the button's colour.
    public Text? Label { get; set; }

    static readonly Color _disabledOutline = new(0x5B / 255f, 0x54 / 255f, 0x73 / 255f);
    Color? _labelOutline;

    public event Action? Click;

    /// False if the button looks disabled and doesn't react.
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = true;

    /// `_isStartInArea`: true if the press began on the button. `_isInArea`: true while the pointer is on it.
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
        if (_labelOutline is { } outline) Label!.OutlineColor = Interactable ? outline : _disabledOutline;
    }

    public void OnPointerDown(PointerPress press)
    {
        if (!IsActive) return;
        if (!Interactable)
        {
            Refuse();
            return;
        }
        if (press.IsSecondTap && !Repeats) return;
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
            // A finger that rests always moves a little: it must not drag anything from now on.
            World.Pointer.Press.Dragged = null;
            RaiseClick();
        }
    }

    /// Ends the press without a click.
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

    /// Clicks the button by code, as the pointer would.
    public void Press()
    {
        if (!IsActive || !Interactable || IsBlocked) return;
        Bounce();
        RaiseClick();
    }

    /// True while the button's screen takes no touches.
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
