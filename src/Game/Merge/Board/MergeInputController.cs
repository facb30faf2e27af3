namespace Fernwick;

/// Makes taps and drags on the merge board of what the pointer does, and gives a hint to a player who has stopped.
public sealed class MergeInputController : Component
{
    /// Pictures reach over the cells behind their own: the cell in front of the touched one is asked first.
    static readonly Coord[] _imageAdjustedCoordOffsets = [new(-1, -1), Coord.down, Coord.left, Coord.zero];

    /// In units of the board: less is a tap.
    float _dragThreshold = 16;

    /// How far a lifted thing lies above the place at which it was taken.
    Vector2 _dragAttachOffset = new(0, 14);
    float _effectCheckDelay = 0.1f;

    /// So long a finger rests on a thing until its kind merges by itself, and so long from one merge to the next.
    const float HoldDelay = 0.5f, HoldPause = 0.15f;

    /// The first time, it is slow enough to see what becomes of what.
    const float FirstHoldPause = 0.35f;

    /// After so many merges it goes on without the finger.
    const int MergesToGoOn = 2;

    /// Who taps so often, with a crowd of one kind left, would rather hold.
    const int ManyTaps = 5;

    /// So long a hand rests until a spawner that lies there calls.
    const float SpawnerHintDelay = 3;

    bool _isButtonDown;
    Vector2 _buttonDownPos, _touchedPosInElement;
    Coord _touchCoord = Coord.none;
    Node? _dragged;
    Routine? _inputRecommend;

    /// Where something was tapped that had yet to land there.
    Coord _earlyCoord = Coord.none;

    /// Where the finger came down while something was saved, and until when that counts.
    (Vector2 Position, double End)? _heldUp;

    /// What keeps the hands off for longer shows another board afterwards.
    const float SecondsHeldUp = 0.2f;

    /// The group of what is held, or 0.
    int _heldKind;
    bool _isMergingOn;
    double _nextMerge;
    float _holdPause;
    int _heldMerges, _taps;

    /// What a lesson waits for: nothing else is touched, however badly the finger aims.
    public IReadOnlyList<Coord> Meant { get; set; } = [];

    public bool IsDragging { get; private set; }

    /// Of the touch that is or was the last one; 0 when it moved nothing.
    public uint LastDragElementUID { get; private set; }

    static MergePlay MergePlay => Global.MergePlay;
    static MergeBoard Board => MergeManager.I.Board;

    protected override void OnDisable()
    {
        if (_isButtonDown) MergePlay.PutBackElementAt(_touchCoord);
        (_isButtonDown, IsDragging, LastDragElementUID, _touchCoord, _earlyCoord, _heldUp) = (false, false, 0, Coord.none, Coord.none, null);
        _heldKind = 0;
        MergePlay.ResetLastRecommendCoordPair();
    }

    // ---- the pointer

    static bool IsCovered => PopupManager.I?.GetStackCount() > 0;
    Vector2 PointerPos => MergeManager.I.CameraManager.Camera_Merge.ToWorld(World.Input.PointerPosition);

    protected override void OnUpdate()
    {
        var input = World.Input;
        TouchLanded();
        // Any touch ends what goes on by itself.
        if (input.WentDown) _heldKind = 0;
        PressHeldUp();
        if (input.WentDown && !IsCovered)
        {
            StopInputRecommend();
            if (!World.Pointer.IsOverUI) Press(PointerPos);
            else if (IsHeldUp) NoteHeldUp(PointerPos);
        }
        if (!_isButtonDown)
        {
            // A touch of a spawner changes the board, too.
            if (input.WentUp && !IsCovered) StartCheckInputRecommend();
            MergeOn();
            return;
        }
        if (input.IsPointerDown) MergeOn();
        if (input.IsPointerDown && !_isMergingOn) Follow(PointerPos);
        if (input.WentUp) Release(PointerPos);
    }

    static bool IsHeldUp => TopDimmer.I is { IsInTheWay: true } dimmer && dimmer.IsAloneAt(dimmer.World.Input.PointerPosition);

    void NoteHeldUp(Vector2 position) => _heldUp = (position, World.Clock.Now + SecondsHeldUp);

    /// As if the finger came down now; if it has been lifted, that was a tap. A lesson that has begun meanwhile was not meant.
    void PressHeldUp()
    {
        if (_heldUp is not var (position, end) || TopDimmer.I.IsInTheWay) return;
        _heldUp = null;
        if (IsCovered || MergePlay.IsLessonShowing || World.Clock.Now > end) return;
        Press(position);
        if (World.Input.IsPointerDown) return;
        (_isButtonDown, _heldKind) = (false, 0);
        Tap(_touchCoord, position);
    }

    void Press(Vector2 position)
    {
        (_isButtonDown, _dragged, LastDragElementUID, _buttonDownPos, _touchCoord) = (true, null, 0, position, FindTouchedCoord(position));
        _earlyCoord = _touchCoord == Coord.none ? FindLandingCoord(position) : Coord.none;
        (_heldKind, _heldMerges, _isMergingOn, _nextMerge) = (0, 0, false, World.Clock.Now + HoldDelay);
        _holdPause = Global.Notes is { hasHeldThing: false } ? FirstHoldPause : HoldPause;
        if (Board.GetCell(_touchCoord) is not { MergeBaseElement: { } element } cell) return;
        _touchedPosInElement = position - element.Node.WorldPosition;
        if (cell.MergeCoverElement is null && (MergeIDs.CanMergeElementID(element.ID) || MergeRules.IsPuzzlePiece(element.ID)))
            _heldKind = MergeIDs.GetGroupID(element.ID);
    }

    /// A finger that rests on a thing merges all of its kind, or takes all pieces of the puzzle. Once it has seen that, it may leave. What opens
    /// over the board ends it.
    void MergeOn()
    {
        if (_heldKind == 0 || IsDragging || World.Clock.Now < _nextMerge) return;
        _nextMerge = World.Clock.Now + _holdPause;
        if (IsCovered || UIManager.IsDimmerEnabled() || Meant.Count > 0) StopMergingOn();
        else if (MergePlay.FindNextOf(_heldKind) is var next && next == Coord.none)
        {
            if (!_isButtonDown && !MergePlay.MergesOn([_heldKind])) StopMergingOn();
        }
        else
        {
            (_isMergingOn, _taps) = (true, 0);
            _heldMerges++;
            MergePlay.MergeAt(next);
            if (Global.Notes is { hasHeldThing: false }) Global.ChangeNotes(static notes => notes.hasHeldThing = true);
        }
    }

    void StopMergingOn()
    {
        _heldKind = 0;
        if (!_isButtonDown) StartCheckInputRecommend();
    }

    void Follow(Vector2 position)
    {
        if (IsCovered || UIManager.IsDimmerEnabled()) return;
        if (!IsDragging && Vector2.Distance(position, _buttonDownPos) < _dragThreshold * Board.Node.WorldMatrix.M11) return;
        var isLifted = !IsDragging;
        IsDragging = true;
        _dragged = MergePlay.FollowMousePos(_touchCoord, PlaceOfLifted(position), out var elementUID);
        LastDragElementUID = elementUID;
        if (isLifted && _dragged is not null) MergePlay.LiftElementAt(_touchCoord);
    }

    Vector2 PlaceOfLifted(Vector2 position) => position - _touchedPosInElement + _dragAttachOffset * Board.Node.WorldMatrix.M11;

    void Release(Vector2 position)
    {
        var (touchCoord, isDrag, cell) = (_touchCoord, IsDragging, Board.GetCell(_touchCoord));
        (_isButtonDown, IsDragging) = (false, false);
        if (!_isMergingOn || _heldMerges < MergesToGoOn) _heldKind = 0;
        if (_isMergingOn)
        {
            if (_heldKind == 0) StartCheckInputRecommend();
        }
        else if (!World.Input.HasPointer || IsCovered || UIManager.IsDimmerEnabled() && isDrag) MergePlay.PutBackElementAt(touchCoord);
        else
        {
            StartCheckInputRecommend();
            var screenPoint = World.Input.PointerPosition;
            if (isDrag && cell is { MergeCoverElement: null, MergeBaseElement: { } element }
                && MergePlay.CheckInventoryArea?.Invoke(screenPoint) is true)
                MergePlay.InsertToElementInventory(touchCoord, element);
            else if (!isDrag && IsHeldUp) NoteHeldUp(position);
            else if (World.Pointer.IsOverUI || MergePlay.CheckSpawnerArea?.Invoke(screenPoint) is true)
                MergePlay.PutBackElementAt(touchCoord);
            else if (isDrag && FindReleaseCoord(position) is var target && !IsSlippedTap(target))
                MergePlay.CheckDrag(touchCoord, target);
            else if (!UIManager.IsDimmerEnabled()) Tap(touchCoord, position);
        }
        MergePlay.ResetLastRecommendCoordPair();
    }

    void Tap(Coord coord, Vector2 position)
    {
        if (Board.GetCell(coord) is null && Board.IsShipTouched(position))
        {
            MergePlay.TouchShip();
            return;
        }
        MergePlay.CheckTouchArea(coord);
        if (++_taps % ManyTaps == 0 && MergePlay.FindCrowd() != Coord.none) MergePlay.OnLessonMoment?.Invoke(TutorialConditionType.ManyTapsOnThings);
    }

    /// The picture is still on its way, but the record has it already.
    static Coord FindLandingCoord(Vector2 position)
    {
        var coord = MergePlay.GetCoord(position);
        return Board.GetCell(coord) is { MergeBaseElement: null, MergeCoverElement: null } && !IsValidCoord(coord) ? coord : Coord.none;
    }

    void TouchLanded()
    {
        if (_earlyCoord == Coord.none || _isButtonDown || !IsValidCoord(_earlyCoord)) return;
        if (!IsCovered) MergePlay.CheckTouchArea(_earlyCoord);
        _earlyCoord = Coord.none;
    }

    /// A lesson's thing can be dragged to what is lit beside it, and nowhere else.
    bool IsSlippedTap(Coord target) =>
        Meant.Count > 0 && (target == _touchCoord || !Meant.Contains(Board.GetCell(target)?.MergeBaseElement?.Coord ?? target));

    /// The cell over which the lifted thing hangs. Where buildings stand, it is the one that wants it, if the finger touches its picture or its wish.
    Coord FindReleaseCoord(Vector2 position)
    {
        var place = _dragged is null ? position : PlaceOfLifted(position);
        var coord = MergePlay.GetCoord(place);
        if (Board.GetCell(coord) is not { } cell || cell.MergeBaseElement is { } there && MergeIDs.IsLandmarkOrSite(there.ID))
            coord = FindPictured(position, WantsLifted) ?? coord;
        return IsValidCoord(coord) ? coord : MergePlay.CheckShipCellCoordPos(place);
    }

    bool WantsLifted(AMergeElement site) => Board.GetCell(_touchCoord)?.MergeBaseElement is { } lifted
        && MergePlay.MergeInfo.GetMergeBaseElementData(site.UID)?.Wants(lifted.ID) is true;

    /// Whose picture lies there; or else which cell.
    Coord FindTouchedCoord(Vector2 position)
    {
        var meant = Meant.Where(CanBeUsed).ToList();
        if (meant.Count > 0) return meant.MinBy(coord => Vector2.Distance(Board.GetCell(coord)!.Node.WorldPosition, position));
        if (Board.Cells.Find(cell => cell.IsArrowTouched(position)) is { } pointed && IsValidCoord(pointed.Coord)) return pointed.Coord;
        var coord = FindPictured(position, static _ => true) ?? MergePlay.GetCoord(position);
        return IsValidCoord(coord) ? coord : MergePlay.CheckShipCellCoordPos(position);
    }

    /// The cell of what is seen there.
    static Coord? FindPictured(Vector2 position, Predicate<AMergeElement> isMeant)
    {
        var coord = MergePlay.GetCoord(position);
        foreach (var offset in _imageAdjustedCoordOffsets)
            if (Board.GetCell(coord + offset) is { } cell && ((AMergeElement?)cell.MergeCoverElement ?? cell.MergeBaseElement) is { } element
                && isMeant(element) && element.View?.IsTouched(position) is true) return coord + offset;
        return null;
    }

    static bool CanBeUsed(Coord coord) => IsValidCoord(coord)
        && Board.GetCell(coord) is { MergeCoverElement: null, MergeBaseElement: { } element } && !MergeIDs.IsLandmarkOrSite(element.ID);

    /// Where something is still on its way, board and record differ: such a cell can't be touched.
    public static bool IsValidCoord(Coord coord) =>
        Board.GetCell(coord) is { } cell
            && (cell.MergeBaseElement?.UID ?? 0) == (MergePlay.MergeInfo.mergeBoardData.GetCellData(coord)?.elementUID ?? 0);

    // ---- hints

    public void StartCheckInputRecommend()
    {
        _inputRecommend?.Stop();
        _inputRecommend = StartRoutine(CheckInputRecommend());
    }

    public void StopInputRecommend()
    {
        _inputRecommend?.Stop();
        HideRecommend();
    }

    static void HideRecommend()
    {
        MergePlay.ResetLastRecommendElement();
        MergePlay.ResetLastRecommendSpawner();
        MergePlay.ResetInventoryIconRecommend();
    }

    /// A lesson lights up what it means: meanwhile nothing else is pointed at.
    IEnumerator<Wait> CheckInputRecommend()
    {
        while (true)
        {
            yield return Wait.Seconds(_effectCheckDelay);
            while (MergeManager.I.MergeAnimationManager.IsPlayingMergeAnimation()) yield return Wait.NextFrame;
            var type = MergePlay.CheckRecommend();
            yield return Wait.Seconds(MergePlay.FindSpawner() is not null ? SpawnerHintDelay : type switch
            {
                MergeRecommendType.Spawn => MergePlay.Constants.spawnInputWaitDuration,
                MergeRecommendType.Inventory => MergePlay.Constants.mergeInventoryInsertWaitDuration,
                _ => MergePlay.Constants.mergeInputWaitDuration,
            });
            if (!MergePlay.IsLessonShowing)
            {
                if (MergePlay.FindSpawner() is { } spawner) MergePlay.PointAtSpawner(spawner);
                else MergePlay.ShowRecommend(type);
            }
            while (!MergePlay.IsLessonShowing) yield return Wait.NextFrame;
            HideRecommend();
            MergePlay.ResetLastRecommendCoordPair();
            while (MergePlay.IsLessonShowing) yield return Wait.NextFrame;
        }
    }
}

public sealed partial class PlayerNotes
{
    /// The player has merged things by holding one, and needs no lesson about it.
    public bool hasHeldThing;
}
