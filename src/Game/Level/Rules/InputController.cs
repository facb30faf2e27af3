namespace Fernwick;

/// <summary>Turns the pointer into taps on the board: down and up in the same cell. A chosen booster is aimed in the same way.</summary>
public sealed partial class InputController : Component
{
    readonly List<Coord> _whiteCoordList = [];
    Coord _lastCoord = Coord.none;
    bool _isPressed, _isIgnored;
    uint _touchDownElementUID;

    /// <summary>The element under the finger.</summary>
    SeenThing? _pressed;

    InGameManager _manager = null!;

    public InGameInputMode InputMode { get; set; } = InGameInputMode.Normal;

    /// <summary>Set by the page over the level. Returns true if anything over the board takes the touches.</summary>
    public Func<bool>? IsCovered { get; set; }

    /// <summary>Set by the page over the level. Returns true if touches at this place of the screen are blocked only for a moment,
    /// so that a tap can wait.</summary>
    public Func<Vector2, bool>? IsBlockedForMoment { get; set; }

    public event Action<int>? OnUsedBooster;

    /// <summary>Raised in the edit modes: with the cell under the finger, whether the finger is dragged, and whether it was lifted.</summary>
    public event Action<Coord, bool, bool>? OnTouchForEdit;

    protected override void OnCreate()
    {
        _manager = World.Get<InGameManager>();
        Disable();
    }

    public void Enable() => Enabled = true;

    /// <summary>Drops all waiting taps, and ignores the current touch until it ends.</summary>
    public void IgnoreTouch()
    {
        ForgetTouches();
        _isIgnored = World.Input.IsPointerDown;
    }

    public void Disable()
    {
        Enabled = false;
        ForgetTouches();
    }

    void ForgetTouches()
    {
        ReleaseElement();
        _waitingTaps.Clear();
        (_isPressed, _pressed, _lastCoord) = (false, null, Coord.none);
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

    // ---- cells that a lesson allows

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
        if (input.WentDown) Press();
        if (_isPressed) Follow();
        if (_isPressed && input.WentUp) Release();
        MakeWaitingTap();
    }

    void Press()
    {
        var press = World.Pointer.Press;
        // Ignore the second tap on a button that has closed a popup, and a touch that has just closed a bubble over the board.
        _isPressed = !(press.IsSecondTap && _lastCoord == Coord.none)
            && (IsBlocked ? InputMode == InGameInputMode.Normal && IsOnlyBlockedForMoment(press.Position) : press.Over is null);
        _lastCoord = _isPressed ? _manager.Board.GetCoord(PointerPos) : Coord.none;
        if (!_isPressed || InputMode != InGameInputMode.Normal) _waitingTaps.Clear();
        else if (IsSecondTap(_lastCoord)) _isPressed = false;
        else HoldElement(_lastCoord);
    }

    void Release()
    {
        var (pressed, isFree) = (_pressed, !IsBlocked && !World.Pointer.IsOverUI);
        (_isPressed, _pressed) = (false, null);
        ReleaseElement();
        if (_manager.Board.GetCoord(PointerPos) != _lastCoord) return;
        if (InputMode == InGameInputMode.Booster)
        {
            if (isFree) Aim(_lastCoord);
        }
        else if (!isFree && !IsOnlyBlockedForMoment(World.Input.PointerPosition)) _waitingTaps.Clear();
        else if (!isFree || _waitingTaps.Count > 0 || pressed is null || FindInSight(pressed)?.Coord != _lastCoord || !Tap(_lastCoord))
            LetWait(pressed);
    }

    /// <summary>Uses the chosen booster. A tap beside the board cancels it.
    /// Boosters without a target ignore taps on the board: they have a button of their own.</summary>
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

    /// <summary>`coord`: `Coord.none` for boosters without a target.</summary>
    public void UseBooster(Coord coord)
    {
        var boosters = _manager.Logic.Boosters;
        if (!Touch_ReadyBoosterMode(coord) && boosters.ReadyBoosterData is not null && !boosters.CanRunBooster(coord)) boosters.Refuse(coord);
    }

    /// <summary>Keeps the element under the finger pressed, and presses the next one when the finger moves on.</summary>
    void Follow()
    {
        if (_manager.Logic.IsPlayingOrWaiting()) ReleaseElement();
        var coord = _manager.Board.GetCoord(PointerPos);
        if (InputMode != InGameInputMode.Normal || coord == _lastCoord) return;
        if (_touchDownElementUID != 0) World.Sounds.Play("sfx_element_drag");
        ReleaseElement();
        _lastCoord = coord;
        HoldElement(coord);
    }

    void HoldElement(Coord coord)
    {
        _pressed = Look(coord);
        if (_manager.Logic.IsPlayingOrWaiting() || !_manager.Logic.IsValidInputTouch(coord)) return;
        var element = _manager.Board.GetBaseElement(coord)!;
        _touchDownElementUID = element.UID;
        element.ElementTweeners?.PlayTouchDownTweens();
    }

    void ReleaseElement()
    {
        if (_touchDownElementUID != 0) _manager.Board.GetElement(_touchDownElementUID)?.ElementTweeners?.PlayTouchUpTweens();
        _touchDownElementUID = 0;
    }

    // ---- taps, also by automatic players

    /// <summary>Taps a world position: to make a move, or to aim the chosen booster. Returns false if nothing happened.</summary>
    public bool TouchWorld(Vector2 worldPos)
    {
        if (!Enabled || !IsAllowed(_manager.Board.GetCoord(worldPos))) return false;
        if (InputMode == InGameInputMode.Normal) return CanPlay && _manager.Logic.InputTouch(worldPos);
        return InputMode == InGameInputMode.Booster && _manager.Logic.Boosters.ReadyBoosterData is { highlightBoard: true }
            && Touch_ReadyBoosterMode(_manager.Board.GetCoord(worldPos));
    }

    public bool Touch_NormalMode(Coord coord) => Enabled && CanPlay && _manager.Logic.InputTouch(coord);

    public bool Touch_ReadyBoosterMode(Coord coord)
    {
        var logic = _manager.Logic;
        if (_manager.State != InGameState.Play || !IsAllowed(coord) || logic.Boosters.ReadyBoosterData is not { } booster
            || !logic.Boosters.CanStrike(booster.ID) || !logic.Boosters.CanRunBooster(coord)) return false;
        logic.Boosters.StartBoosterAnimation(coord);
        OnUsedBooster?.Invoke(booster.ID);
        return true;
    }
}
