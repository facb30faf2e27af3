namespace Fernwick;

/// <summary>Turns pointer input into taps and drags on the merge board, and shows a hint to a player who has stopped.</summary>
public sealed class MergeInputController : Component
{
    /// <summary>Offsets from the cell at the touched point to the cells whose pictures may cover that point. Cells in front come first.</summary>
    static readonly Coord[] _imageAdjustedCoordOffsets = [new(-1, -1), Coord.down, Coord.left, Coord.zero];

    /// <summary>Distance in units of the board that makes a touch a drag.</summary>
    float _dragThreshold = 16;

    /// <summary>Offset that lifts a dragged thing a little above the finger.</summary>
    Vector2 _dragAttachOffset = new(0, 14);
    float _effectCheckDelay = 0.1f;

    /// <summary>`HoldDelay`: seconds until a held thing merges with others of its group.
    /// `HoldPause`: seconds from one of these merges to the next.</summary>
    const float HoldDelay = 0.5f, HoldPause = 0.15f;

    /// <summary>Like `HoldPause`, but for players who have never held a thing: longer, so that they see what happens.</summary>
    const float FirstHoldPause = 0.35f;

    /// <summary>Number of merges by holding, after which the rest of the group merges even if the player lifts the finger.</summary>
    const int MergesToGoOn = 2;

    /// <summary>After this many taps, a lesson shows how to hold a thing instead, if the board has many things of one group.</summary>
    const int ManyTaps = 5;

    /// <summary>Seconds without a touch until a hint points at a spawner that lies on the board.</summary>
    const float SpawnerHintDelay = 3;

    bool _isButtonDown;
    Vector2 _buttonDownPos, _touchedPosInElement;
    Coord _touchCoord = Coord.none;
    Node? _dragged;
    Routine? _inputRecommend;

    /// <summary>Cell that was tapped while its element was still flying there.</summary>
    Coord _landingCoord = Coord.none;

    /// <summary>Last press that came while touches were blocked, for example during saving. After the time `End`, the press is dropped.</summary>
    (Vector2 Position, double End)? _blockedPress;

    /// <summary>Seconds for which a blocked press is kept. After a longer block the board may look different.</summary>
    const float BlockedPressSeconds = 0.2f;

    /// <summary>Group of things that merge one after the other because the player has held one of them; 0 for none.</summary>
    int _heldGroupID;
    bool _isMergingHeldGroup;
    double _nextMerge;
    float _holdPause;
    int _heldMerges, _taps;

    /// <summary>Cells that a lesson waits for. While at least one of them can be used,
    /// each touch of the board counts as a touch of the nearest one.</summary>
    public IReadOnlyList<Coord> CellsOfLesson { get; set; } = [];

    public bool IsDragging { get; private set; }

    /// <summary>Element on which the current or last drag has begun; 0 if that touch was no drag.</summary>
    public uint LastDragElementUID { get; private set; }

    static MergePlay MergePlay => Global.MergePlay;
    static MergeBoard Board => MergeManager.I.Board;

    protected override void OnDisable()
    {
        if (_isButtonDown) MergePlay.PutBackElementAt(_touchCoord);
        (_isButtonDown, IsDragging, LastDragElementUID, _touchCoord, _landingCoord, _blockedPress) = (false, false, 0, Coord.none, Coord.none, null);
        _heldGroupID = 0;
        MergePlay.ResetLastRecommendCoordPair();
    }

    // ---- pointer

    static bool IsCovered => PopupManager.I?.GetStackCount() > 0;
    Vector2 PointerPos => MergeManager.I.CameraManager.Camera_Merge.ToWorld(World.Input.PointerPosition);

    protected override void OnUpdate()
    {
        var input = World.Input;
        TouchLanded();
        // Stop merges that go on without the finger, because this is a new touch.
        if (input.WentDown) _heldGroupID = 0;
        RepeatBlockedPress();
        if (input.WentDown && !IsCovered)
        {
            StopInputRecommend();
            if (!World.Pointer.IsOverUI) Press(PointerPos);
            else if (IsTouchBlocked) NoteBlockedPress(PointerPos);
        }
        if (!_isButtonDown)
        {
            // A touch of a spawner's button changes the board, too, so the wait for a hint begins anew.
            if (input.WentUp && !IsCovered) StartCheckInputRecommend();
            MergeHeldGroup();
            return;
        }
        if (input.IsPointerDown) MergeHeldGroup();
        if (input.IsPointerDown && !_isMergingHeldGroup) Follow(PointerPos);
        if (input.WentUp) Release(PointerPos);
    }

    static bool IsTouchBlocked => TopDimmer.I is { IsInTheWay: true } dimmer && dimmer.IsAloneAt(dimmer.World.Input.PointerPosition);

    void NoteBlockedPress(Vector2 position) => _blockedPress = (position, World.Clock.Now + BlockedPressSeconds);

    /// <summary>Carries out the last blocked press once touches are allowed again: as a tap if the finger was lifted meanwhile.
    /// Drops the press if a lesson has begun.</summary>
    void RepeatBlockedPress()
    {
        if (_blockedPress is not var (position, end) || TopDimmer.I.IsInTheWay) return;
        _blockedPress = null;
        if (IsCovered || MergePlay.IsLessonShowing || World.Clock.Now > end) return;
        Press(position);
        if (World.Input.IsPointerDown) return;
        (_isButtonDown, _heldGroupID) = (false, 0);
        Tap(_touchCoord, position);
    }

    void Press(Vector2 position)
    {
        (_isButtonDown, _dragged, LastDragElementUID, _buttonDownPos, _touchCoord) = (true, null, 0, position, FindTouchedCoord(position));
        _landingCoord = _touchCoord == Coord.none ? FindLandingCoord(position) : Coord.none;
        (_heldGroupID, _heldMerges, _isMergingHeldGroup, _nextMerge) = (0, 0, false, World.Clock.Now + HoldDelay);
        _holdPause = Global.Notes is { hasHeldThing: false } ? FirstHoldPause : HoldPause;
        if (Board.GetCell(_touchCoord) is not { MergeBaseElement: { } element } cell) return;
        _touchedPosInElement = position - element.Node.WorldPosition;
        if (cell.MergeCoverElement is null && (MergeIDs.CanMergeElementID(element.ID) || MergeRules.IsPuzzlePiece(element.ID)))
            _heldGroupID = MergeIDs.GetGroupID(element.ID);
    }

    /// <summary>Merges the next things of the held group, or takes the next puzzle piece. Stops when a popup opens or a lesson begins.</summary>
    void MergeHeldGroup()
    {
        if (_heldGroupID == 0 || IsDragging || World.Clock.Now < _nextMerge) return;
        _nextMerge = World.Clock.Now + _holdPause;
        if (IsCovered || UIManager.IsDimmerEnabled() || CellsOfLesson.Count > 0) StopMergingHeldGroup();
        else if (MergePlay.FindNextOf(_heldGroupID) is var next && next == Coord.none)
        {
            if (!_isButtonDown && !MergePlay.MergesOn([_heldGroupID])) StopMergingHeldGroup();
        }
        else
        {
            (_isMergingHeldGroup, _taps) = (true, 0);
            _heldMerges++;
            MergePlay.MergeAt(next);
            if (Global.Notes is { hasHeldThing: false }) Global.ChangeNotes(static notes => notes.hasHeldThing = true);
        }
    }

    void StopMergingHeldGroup()
    {
        _heldGroupID = 0;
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
        if (!_isMergingHeldGroup || _heldMerges < MergesToGoOn) _heldGroupID = 0;
        if (_isMergingHeldGroup)
        {
            if (_heldGroupID == 0) StartCheckInputRecommend();
        }
        else if (!World.Input.HasPointer || IsCovered || UIManager.IsDimmerEnabled() && isDrag) MergePlay.PutBackElementAt(touchCoord);
        else
        {
            StartCheckInputRecommend();
            var screenPoint = World.Input.PointerPosition;
            if (isDrag && cell is { MergeCoverElement: null, MergeBaseElement: { } element }
                && MergePlay.CheckInventoryArea?.Invoke(screenPoint) is true)
                MergePlay.InsertToElementInventory(touchCoord, element);
            else if (!isDrag && IsTouchBlocked) NoteBlockedPress(position);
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

    /// <summary>Returns the touched cell if the record has an element there that is still flying to the cell; otherwise `Coord.none`.</summary>
    static Coord FindLandingCoord(Vector2 position)
    {
        var coord = MergePlay.GetCoord(position);
        return Board.GetCell(coord) is { MergeBaseElement: null, MergeCoverElement: null } && !IsValidCoord(coord) ? coord : Coord.none;
    }

    void TouchLanded()
    {
        if (_landingCoord == Coord.none || _isButtonDown || !IsValidCoord(_landingCoord)) return;
        if (!IsCovered) MergePlay.CheckTouchArea(_landingCoord);
        _landingCoord = Coord.none;
    }

    /// <summary>True if a drag during a lesson counts as a tap, because it doesn't lead to another cell that the lesson waits for.</summary>
    bool IsSlippedTap(Coord target) =>
        CellsOfLesson.Count > 0 && (target == _touchCoord || !CellsOfLesson.Contains(Board.GetCell(target)?.MergeBaseElement?.Coord ?? target));

    /// <summary>Returns the cell below the lifted thing. If a building site wants the thing,
    /// the finger may also point at any part of the site's picture.</summary>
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

    /// <summary>Returns the cell whose picture was touched, or else the cell of the board at this point.</summary>
    Coord FindTouchedCoord(Vector2 position)
    {
        var usable = CellsOfLesson.Where(CanBeUsed).ToList();
        if (usable.Count > 0) return usable.MinBy(coord => Vector2.Distance(Board.GetCell(coord)!.Node.WorldPosition, position));
        var pictured = FindPictured(position, static _ => true);
        // A touch of an arrow counts for the thing below the arrow, unless the arrow covers another thing that can be used.
        if ((pictured is not { } behind || !CanBeUsed(behind))
            && Board.Cells.Find(cell => cell.IsArrowTouched(position)) is { } pointed && IsValidCoord(pointed.Coord)) return pointed.Coord;
        var coord = pictured ?? MergePlay.GetCoord(position);
        return IsValidCoord(coord) ? coord : MergePlay.CheckShipCellCoordPos(position);
    }

    /// <summary>Returns the cell whose picture has an opaque part at this point, or null.</summary>
    static Coord? FindPictured(Vector2 position, Predicate<AMergeElement> matches)
    {
        var coord = MergePlay.GetCoord(position);
        foreach (var offset in _imageAdjustedCoordOffsets)
            if (Board.GetCell(coord + offset) is { } cell && ((AMergeElement?)cell.MergeCoverElement ?? cell.MergeBaseElement) is { } element
                && matches(element) && element.View?.IsTouched(position) is true) return coord + offset;
        return null;
    }

    static bool CanBeUsed(Coord coord) => IsValidCoord(coord)
        && Board.GetCell(coord) is { MergeCoverElement: null, MergeBaseElement: { } element } && !MergeIDs.IsLandmarkOrSite(element.ID);

    /// <summary>True if the cell shows the same element as the record.
    /// False while an element is flying to or from the cell: then the cell can't be touched.</summary>
    public static bool IsValidCoord(Coord coord) =>
        Board.GetCell(coord) is { } cell
            && (cell.MergeBaseElement?.UID ?? 0) == (MergePlay.MergeInfo.mergeBoardData.GetCellData(coord)?.elementUID ?? 0);

    // ---- hints

    public void StartCheckInputRecommend()
    {
        _inputRecommend?.Stop();
        _inputRecommend = StartRoutine(ProcessHints());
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

    /// <summary>Shows a hint when the player has done nothing for some time.
    /// Waits while a lesson is shown, because the lesson highlights things itself.</summary>
    IEnumerator<Wait> ProcessHints()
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
    /// <summary>True once the player has merged things by holding one, so that no lesson about it is needed.</summary>
    public bool hasHeldThing;
}
