namespace Fernwick;

/// Makes taps on the board of what the pointer does: down and up in one cell. A booster that is ready is aimed in the same way.
public sealed partial class InputController : Component
{
    readonly List<Coord> _whiteCoordList = [];
    Coord _lastCoord = Coord.none;
    bool _isPressed, _isIgnored;
    uint _touchDownElementUID;
    InGameManager _manager = null!;

    public InGameInputMode InputMode { get; set; } = InGameInputMode.Normal;

    /// Set by the page over the level: whether anything lies over the board that takes the touches.
    public Func<bool>? IsCovered { get; set; }

    /// Set by it, too: whether that only keeps the hands off for a moment, at this place of the screen. A tap waits for it.
    public Func<Vector2, bool>? IsHeldUp { get; set; }

    public event Action<int>? OnUsedBooster;

    /// For those who change the board by hand: the cell under the finger, whether that draws, and whether the finger has left.
    public event Action<Coord, bool, bool>? OnTouchForEdit;

    protected override void OnCreate()
    {
        _manager = World.Get<InGameManager>();
        Disable();
    }

    public void Enable() => Enabled = true;

    /// The touch that is under way was meant for something else.
    public void IgnoreTouch()
    {
        ReleaseElement();
        ForgetEarlyTaps();
        _isPressed = false;
        _isIgnored = World.Input.IsPointerDown;
    }

    public void Disable()
    {
        Enabled = false;
        ReleaseElement();
        ForgetEarlyTaps();
        _isPressed = false;
    }

    public void Reset()
    {
        _touchDownElementUID = 0;
        _whiteCoordList.Clear();
        _lastMove = Coord.none;
        _isPressed = false;
        InputMode = InGameInputMode.Normal;
        OnTouchForEdit = null;
    }

    // ---- lessons may allow some cells only

    public void AddWhiteCoord(Coord coord) => _whiteCoordList.Add(coord);
    public void ClearWhiteCoordList() => _whiteCoordList.Clear();
    bool IsAllowed(Coord coord) => _whiteCoordList.Count == 0 || _whiteCoordList.Contains(coord);

    // ---- the pointer

    bool HasMoveAndGoal => _manager.GoalManager.HasMoveCount() && _manager.GoalManager.HasGoal();
    bool CanPlay => _manager.State == InGameState.Play && HasMoveAndGoal;
    bool IsBlocked => _manager.State != InGameState.Play || IsCovered?.Invoke() is true;
    Vector2 PointerPos => _manager.CameraManager.Camera_Board.ToWorld(World.Input.PointerPosition);

    protected override void OnUpdate()
    {
        var input = World.Input;
        if (InputMode is InGameInputMode.Edit or InGameInputMode.Edit_Drag)
        {
            if (input.IsPointerDown && !IsBlocked)
                OnTouchForEdit?.Invoke(_manager.Board.GetCoord(PointerPos), InputMode == InGameInputMode.Edit_Drag, false);
            else if (input.WentUp) OnTouchForEdit?.Invoke(Coord.none, true, true);
            return;
        }
        if (_isIgnored)
        {
            _isIgnored = input.IsPointerDown;
            return;
        }
        if (input.WentDown && !IsBlocked)
        {
            _lastCoord = _manager.Board.GetCoord(PointerPos);
            // A bubble over the board has gone at this very touch, and has taken it all the same.
            _isPressed = World.Pointer.Press.Over is null;
            if (!_isPressed || InputMode != InGameInputMode.Normal) ForgetEarlyTaps();
            else if (MustWait(_lastCoord))
            {
                _isPressed = false;
                NoteEarlyTap(_lastCoord);
            }
            else HoldElement(_lastCoord);
        }
        else if (input.WentDown) NoteHeldUpTap(_manager.Board.GetCoord(PointerPos));
        _isMoveAtWork &= _manager.Logic.IsPlayingOrWaiting();
        MakeEarlyTap();
        if (!_isPressed) return;
        if (InputMode == InGameInputMode.Normal && !Follow()) return;
        if (!input.WentUp) return;
        _isPressed = false;
        ReleaseElement();
        if (_manager.Board.GetCoord(PointerPos) != _lastCoord) return;
        if (IsBlocked) NoteHeldUpTap(_lastCoord);
        else if (World.Pointer.IsOverUI) return;
        else if (InputMode == InGameInputMode.Booster) Aim(_lastCoord);
        else if (!Tap(_lastCoord)) LetWait(_lastCoord, _pressedTap);
    }

    /// Beside the board it is put back. One that chooses for itself is set off elsewhere: a tap on the board does nothing.
    void Aim(Coord touched)
    {
        var boosters = _manager.Logic.Boosters;
        var coord = boosters.FindTarget(touched);
        if (_manager.Board.GetCellInView(coord) is null) boosters.CancelReadyBooster();
        else if (boosters.ReadyBoosterData is { highlightBoard: true })
        {
            _lastMove = touched;
            UseBooster(coord);
        }
    }

    /// One that chooses for itself is aimed at no cell.
    public void UseBooster(Coord coord)
    {
        var boosters = _manager.Logic.Boosters;
        if (!Touch_ReadyBoosterMode(coord) && boosters.ReadyBoosterData is not null && !boosters.CanRunBooster(coord)) boosters.Refuse(coord);
    }

    /// The element under the finger gives way; another one does when the finger moves on. When it falls or the board is busy, the tap waits.
    bool Follow()
    {
        if (_manager.Logic.IsPlayingOrWaiting() || _pressedTap is { } tap && !IsInItsPlace(tap))
        {
            _isPressed = false;
            ReleaseElement();
            if (_manager.Board.GetCoord(PointerPos) == _lastCoord) LetWait(_lastCoord, _pressedTap);
            return false;
        }
        var coord = _manager.Board.GetCoord(PointerPos);
        if (coord == _lastCoord) return true;
        if (_touchDownElementUID != 0) World.Sounds.Play("sfx_element_drag");
        ReleaseElement();
        _lastCoord = coord;
        HoldElement(coord);
        return true;
    }

    void HoldElement(Coord coord)
    {
        _pressedTap = FindEarlyTap(coord);
        if (!_manager.Logic.IsValidInputTouch(coord)) return;
        var element = _manager.Board.GetBaseElement(coord)!;
        _touchDownElementUID = element.UID;
        element.ElementTweeners?.PlayTouchDownTweens();
    }

    void ReleaseElement()
    {
        if (_touchDownElementUID != 0) _manager.Board.GetElement(_touchDownElementUID)?.ElementTweeners?.PlayTouchUpTweens();
        _touchDownElementUID = 0;
    }

    // ---- taps, also by players that have no finger

    /// As the mode wants it. A booster that chooses for itself is aimed at no cell.
    public bool TouchWorld(Vector2 worldPos)
    {
        if (!Enabled || !CanPlay || !IsAllowed(_manager.Board.GetCoord(worldPos))) return false;
        if (InputMode == InGameInputMode.Normal) return _manager.Logic.InputTouch(worldPos);
        return InputMode == InGameInputMode.Booster && _manager.Logic.Boosters.ReadyBoosterData is { highlightBoard: true }
            && Touch_ReadyBoosterMode(_manager.Board.GetCoord(worldPos));
    }

    public bool Touch_NormalMode(Coord coord) => Enabled && CanPlay && _manager.Logic.InputTouch(coord);

    public bool Touch_ReadyBoosterMode(Coord coord)
    {
        var logic = _manager.Logic;
        if (!CanPlay || !IsAllowed(coord) || logic.Boosters.ReadyBoosterData is not { } booster || !logic.Boosters.CanRunBooster(coord)) return false;
        logic.Boosters.StartBoosterAnimation(coord);
        OnUsedBooster?.Invoke(booster.ID);
        return true;
    }
}
