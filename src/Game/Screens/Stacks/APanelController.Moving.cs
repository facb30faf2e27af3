namespace Fernwick;

/// <summary>Moves a panel into the middle.</summary>
public abstract partial class APanelController
{
    /// <summary>Speed from which a swipe changes the panel, in screen widths per second.</summary>
    const float SwipeThreshold = 1;

    /// <summary>Seconds of the finger's last movement that give its speed.</summary>
    const float MoveAmountKeepTime = 0.5f;

    /// <summary>Speed of sliding panels, per second: the remaining way times `Momentum`, but at least `SlowestMomentum` panels.</summary>
    const float Momentum = 11, SlowestMomentum = 0.25f;

    readonly Queue<(double Time, float X)> _moves = [];
    float _targetScrollPosition;
    bool _isDragging, _isMoving;

    /// <summary>Raised with the index of the panel that moves into the middle.</summary>
    public event Action<int>? OnChangeFocusedPanel;

    /// <summary>Position between the panels, from 0 for the first panel to 1 for the last one.</summary>
    public float ScrollPosition => _scrollRect.NormalizedPosition.X;

    /// <summary>False while a finger touches the panels.</summary>
    public bool CanMove() => !_scrollRect.IsHeld;

    float PositionOf(int unitIndex) => _units.Count > 1 ? unitIndex / (_units.Count - 1f) : 0;

    // ---- moving by code and by the menu

    /// <summary>Slides to a panel and gives it the focus. Does nothing if the present panel can't be left (`PanelMovable`).</summary>
    public void MovePanelWithFocus(PanelID panelID)
    {
        if (!Focused.PanelMovable) return;
        var prev = GetFocusedPanelID();
        SendPanelLoseFocus(false);
        MovePanel(GetPanelUnitbyPanelID(panelID).UnitIndex);
        SendPanelGainFocus(false, prev);
    }

    /// <summary>Slides to the neighbour on the left (-1) or right (1), if there is one.</summary>
    public void MoveBy(int step)
    {
        var index = Focused.UnitIndex + step;
        if (index >= 0 && index < _units.Count && CanMove()) MovePanelWithFocus(_units[index].PanelID);
    }

    public void MovePanel_Directly(PanelID panelID)
    {
        var prev = GetFocusedPanelID();
        SendPanelLoseFocus(false);
        MovePanel(GetPanelUnitbyPanelID(panelID).UnitIndex);
        EndMove();
        SendPanelGainFocus(false, prev);
    }

    void MovePanel_Directly_OnFocusedPanel() => MovePanel_Directly(GetFocusedPanelID());

    void MovePanel(int unitIndex)
    {
        GetPanelControllerData().FocusedPanelID = _units[unitIndex].PanelID;
        _scrollRect.Horizontal = _units[unitIndex].PanelMovable;
        _targetScrollPosition = PositionOf(unitIndex);
        (_isMoving, _panelDimmer.Active) = (true, true);
        OnChangeFocusedPanel?.Invoke(unitIndex);
    }

    /// <summary>Shows the panel with the focus at once after the window was resized. No panel is told.</summary>
    void ShowFocusedAtOnce()
    {
        if (PageData is not null && GetPanelIndex(GetFocusedPanelID()) is >= 0 and var index) Scroll(_targetScrollPosition = PositionOf(index));
    }

    /// <summary>Scrolls to a position, even while the panels can't be swiped.</summary>
    void Scroll(float position)
    {
        var isMovable = _scrollRect.Horizontal;
        _scrollRect.Horizontal = true;
        _scrollRect.NormalizedPosition = new(position, 1);
        _scrollRect.Horizontal = isMovable;
    }

    void EndMove()
    {
        Scroll(_targetScrollPosition);
        _isMoving = false;
        _panelDimmer.Active = false;
        Focused.__OnUIPanelEndMove();
    }

    void SendPanelLoseFocus(bool isDrag)
    {
        var focused = GetFocusedPanelID();
        foreach (var unit in _units)
        {
            if (isDrag) unit.__OnUIBeginDrag();
            unit.__OnUILoseFocusOf(focused);
        }
    }

    void SendPanelGainFocus(bool isDrag, PanelID prev)
    {
        var focused = GetFocusedPanelID();
        foreach (var unit in _units)
        {
            if (isDrag) unit.__OnUIEndDrag();
            unit.__OnUIGainFocusOf(focused, prev);
        }
    }

    // ---- moving by a finger

    void BeginDrag()
    {
        _panelDimmer.Active = true;
        SendPanelLoseFocus(true);
    }

    void EndDrag()
    {
        var prev = GetFocusedPanelID();
        MovePanel(FindPanelForSwipe(Focused.UnitIndex));
        SendPanelGainFocus(true, prev);
    }

    int FindPanelForSwipe(int index)
    {
        var speed = SwipeSpeed;
        var next = speed > SwipeThreshold ? index - 1 : speed < -SwipeThreshold ? index + 1 : (int)MathF.Round(ScrollPosition * (_units.Count - 1));
        return Math.Clamp(next, 0, _units.Count - 1);
    }

    /// <summary>Speed of the finger to the right, in screen widths per second.</summary>
    float SwipeSpeed
    {
        get
        {
            if (_moves.Count < 2) return 0;
            var (first, last) = (_moves.Peek(), _moves.Last());
            return (last.X - first.X) / (float)(last.Time - first.Time) / World.Screen.Size.X;
        }
    }

    protected override void OnUpdate()
    {
        WatchFinger();
        if (_isDragging != (_scrollRect.IsDragging && Focused.PanelMovable))
        {
            _isDragging = !_isDragging;
            if (_isDragging) BeginDrag();
            else EndDrag();
        }
        if (!_isMoving || !CanMove()) return;
        var left = _targetScrollPosition - ScrollPosition;
        var step = Math.Max(Math.Abs(left) * Momentum, SlowestMomentum * PositionOf(1)) * World.Clock.Delta;
        if (step >= Math.Abs(left)) EndMove();
        else Scroll(ScrollPosition + Math.Sign(left) * step);
    }

    void WatchFinger()
    {
        var input = World.Input;
        if (input.WentDown) _moves.Clear();
        if (!input.IsPointerDown) return;
        var now = World.Clock.RealNow;
        _moves.Enqueue((now, input.PointerPosition.X));
        while (now - _moves.Peek().Time > MoveAmountKeepTime) _moves.Dequeue();
    }
}
