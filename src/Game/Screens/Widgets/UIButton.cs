namespace Fernwick;

/// <summary>Raises `Click` when a press begins and ends on the button and was no drag. Sinks while it is pressed. Ignores the second tap of a double
/// tap: it would undo the first one, or hit what lies below a popup that the first one has closed.</summary>
public sealed partial class UIButton : Component, IPointerDown, IPointerHover
{
    public const float TransitionTimeDefault = 0.1f;

    /// <summary>True if the Return key presses this button while its screen is the top one.</summary>
    public bool IsPrimary { get; set; }
    public bool PlayDefaultBtnSound { get; set; } = true;

    /// <summary>True if the button keeps clicking while it is held, such as an arrow that counts.</summary>
    public bool Repeats { get; set; }

    /// <summary>`RepeatSeconds`: time between two clicks of a held button. `DelayBeforeRepeat`: time before the first one.</summary>
    public float RepeatSeconds { get; set; } = 0.1f;
    const float DelayBeforeRepeat = 0.4f;

    /// <summary>True once holding the button has caused a click, until it is let go.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>Nodes that are shown while the button is enabled, and while it is disabled.</summary>
    public Node? ObjectIfEnabled { get; set; }
    public Node? ObjectIfDisabled { get; set; }

    /// <summary>Text of the button. Its outline changes with the button's colour.</summary>
    public Text? Label { get; set; }

    static readonly Color _disabledOutline = new(0x5B / 255f, 0x54 / 255f, 0x73 / 255f);
    Color? _labelOutline;

    public event Action? Click;

    /// <summary>False if the button looks disabled and doesn't react.</summary>
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = true;

    /// <summary>`_isStartInArea`: true if the press began on the button. `_isInArea`: true while the pointer is on it.</summary>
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

    /// <summary>Ends the press without a click.</summary>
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

    /// <summary>Clicks the button by code, as the pointer would.</summary>
    public void Press()
    {
        if (!IsActive || !Interactable || IsBlocked) return;
        Bounce();
        RaiseClick();
    }

    /// <summary>True while the button's screen takes no touches.</summary>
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
