namespace Fernwick;

/// <summary>An element that occupies its cell, such as a piece, a power-up or a blocker.
/// Falls from cell to cell, faster and faster, and lands.</summary>
public abstract class ABaseElement : AElement
{
    const float FastDrop = 100;

    const float ArrivalDistance = 0.0001f, HalfCell = 0.5f;

    /// <summary>World position of the cell that the element falls to.</summary>
    Vector2 _fallingPos;

    /// <summary>Cells whose portals the element has yet to fall through, the next one first.</summary>
    readonly Queue<BoardCell> _portals = new();

    public ElementFormCheckState ElementFormCheckState { get; private set; }

    /// <summary>Seconds since the fall began. The element falls faster with each second.</summary>
    public float ElapsedTimeForFall { get; private set; }

    /// <summary>Number of the frame in which `UpdateFall` ran last. A fall is updated only once in a frame.</summary>
    public uint LastUpdateFallFrameUID { get; private set; }

    public override ElementType ElementType => ElementType.Base;
    public virtual JumpType GetJumpTypeForNonFalling() => JumpType.None;

    public void SetElementFormCheckState(ElementFormCheckState state) => ElementFormCheckState = state;

    protected override void InitTweeners()
    {
        base.InitTweeners();
        ElementTweeners?.SetOnCompleteLandTween(OnCompleteLanding);
        ElementTweeners?.SetOnCompleteMatchMoveTween(OnCompleteMatchMoveTween);
    }

    protected override void OnInit()
    {
        LastUpdateFallFrameUID = 0;
        ElementFormCheckState = ElementFormCheckState.Finished;
        _portals.Clear();
    }

    // ---- falling

    public void Fall(Coord coord, Vector2 pos)
    {
        if (LockedForFalling || LockedForPowerUp) return;
        var from = Coord;
        if (!MoveDown(coord)) return;
        _fallingPos = pos;

        // Start with part of the speed of the next falling element above, so that a column falls together. Do this before `IsFalling` is set: the
        // search covers the cells above, where a tall element would find itself.
        ElapsedTimeForFall = (Board.GetUpperFallingBaseElement(coord)?.ElapsedTimeForFall
            ?? 0) * Manager.ConstData.elementFallingUpperElapsedTimeWeight;
        IsFalling = true;
        SetLastFallUID(Rules.MoveUID);
        View?.PlayAnim_Falling(GetStage());
        ElementFormCheckState = ElementFormCheckState.Invalidate;
        Board.InvalidatePieceForm(from.Left());
        Board.InvalidatePieceForm(from.Right());
        Show();
        OnStartFall();
    }

    /// <summary>Moves the falling element to this position, and restarts its acceleration from zero.</summary>
    public void MoveInFall(Vector2 position)
    {
        Node.WorldPosition = position;
        ElapsedTimeForFall = 0;
        _portals.Clear();
    }

    /// <summary>Registers the element in a cell further down, and notes the portals on the way there. Returns false if there is no room.</summary>
    bool MoveDown(Coord to)
    {
        var cell = Board.GetCell(Coord);
        if (!Board.MoveBaseElement(this, to)) return false;
        // If nobody watches, elements take the shortest way.
        for (; !Rules.IsFastMode() && cell is not null && cell.Coord != to; cell = cell.Receiver)
            if (cell.PortalExit is not null) _portals.Enqueue(cell);
        return true;
    }

    /// <summary>Runs one frame of the fall. Returns false if the element has stopped without a landing animation,
    /// so that the caller can let it fall on at once.</summary>
    public bool UpdateFall(bool fallMultiCells, bool fastFall, uint currFrameUID)
    {
        if (IsLanding) return true;
        LastUpdateFallFrameUID = currFrameUID;
        var position = Node.WorldPosition;
        Board.GetCell(Board.GetCoord(position))?.CoverElement?.OnBEFallingUnderCE();

        var target = Board.GetCoord(_fallingPos);
        Retarget(fallMultiCells, target);
        var seconds = World.Clock.Delta;
        var left = fastFall ? FastDrop : Manager.ConstData.GetElementFallingSpeed(ElapsedTimeForFall) * seconds;
        while (left > 0)
        {
            var step = fallMultiCells ? left : Math.Min(left, 1);
            if (_portals.TryPeek(out var portal) && position.Y - step <= portal.Pos.Y - HalfCell)
            {
                left -= Math.Max(0, position.Y - portal.Pos.Y + HalfCell);
                position = _portals.Dequeue().PortalExit!.Pos + new Vector2(0, HalfCell);
                continue;
            }
            left -= step;
            if (_portals.Count == 0 && (position.Y - _fallingPos.Y <= step || Vector2.Distance(position, _fallingPos) <= ArrivalDistance))
            {
                var next = fallMultiCells ? Board.GetFallingTargetCoord_Far(this, Coord) : Board.GetFallingTargetCoord_Near(this, Coord);
                if (next.y >= Board.SpawnStartY || next == Coord || next == Coord.none) return Stop(target, fastFall);
                MoveDown(next);
                _fallingPos = Board.GetWorldPos(next);
            }
            position.Y -= step;
        }
        Node.WorldPosition = position;
        ElapsedTimeForFall += seconds;
        return true;
    }

    void Retarget(bool fallMultiCells, Coord target)
    {
        if (fallMultiCells)
        {
            var next = Board.GetFallingTargetCoord_Far(this, Coord);
            if (next != Coord && next != Coord.none && MoveDown(next)) _fallingPos = Board.GetWorldPos(next);
        }
        else if (target.y < Board.SpawnStartY && Coord.y >= Board.SpawnStartY) MoveDown(target);
    }

    bool Stop(Coord target, bool fastFall)
    {
        if (Coord.y >= Board.SpawnStartY)
        {
            // The element can't enter the board yet, and waits in its hidden cell.
            Node.WorldPosition = Board.GetWorldPos(Coord);
            IsFalling = false;
            OnEndFall();
            return false;
        }
        Node.WorldPosition = _fallingPos;
        // The element has moved on to another cell in this frame. `InGameLogic.CheckFall` lets it fall further, or ends the fall in the next frame.
        if (target != Coord) return false;
        IsFalling = false;
        OnEndFall();
        if (!fastFall) return Land();
        View?.PlayAnim_LastStage();
        return false;
    }

    protected virtual void OnStartFall() { }
    protected virtual void OnEndFall() => UpdateForCoverBaseElementView();

    /// <summary>Returns true if a landing animation has started.</summary>
    public virtual bool Land()
    {
        IsLanding = !Rules.IsFastMode() && ElementTweeners?.FallLandingTween is not null;
        if (IsLanding) ElementTweeners!.Replay(ElementTweeners.FallLandingTween!);
        if (Rules.IsFastMode()) View?.PlayAnim_LastStage();
        else View?.PlayAnim_Landing(GetStage());
        return IsLanding;
    }

    void OnCompleteLanding()
    {
        IsLanding = false;
        if (View is { ForceUseIdleAnimState: true }) View.PlayAnim_Idle();
    }

    // ---- other ways to move

    public override void Move(Vector2 position, bool changeSortingLayer)
    {
        base.Move(position, changeSortingLayer);
        Show();
    }

    protected override void OnCompleteMoveTween()
    {
        base.OnCompleteMoveTween();
        UpdateForCoverBaseElementView();
    }

    /// <summary>Moves the piece to the cell where its group becomes one power-up.</summary>
    public void MatchMove(Vector2 position)
    {
        if (!MoveWith(ElementTweeners?.MatchMoveTween, position)) return;
        View?.ChangeSortingLayer(SortingLayers.BE, SortingLayers.MatchAction);
        View?.ShowMatchActionShadow(true);
    }

    void OnCompleteMatchMoveTween()
    {
        SetIsMoving(false);
        View?.ResetSortingLayer();
        View?.ShowMatchActionShadow(false);
    }

    public void ShowMatchConnectedShadow(bool show) => View?.ShowMatchConnectedShadow(show);

    // ---- under a cover

    public void ReleasedFromCoverElement() => OnReleasedFromCoverElement();
    protected virtual void OnReleasedFromCoverElement() { }

    /// <summary>Hides the element if its cover hides what lies below, and shows it otherwise.</summary>
    public void UpdateForCoverBaseElementView()
    {
        if (Board.GetCell(Coord)?.CoverElement?.GetCoverBaseElementViewType() == CoverBaseElementViewType.ViewOff) Hide();
        else Show();
    }

    public override void UpdateAfterInitBoard() => UpdateForCoverBaseElementView();

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        UpdateForCoverBaseElementView();
    }

    // ---- hits and death

    public override bool Crush(Actor hitter, PowerUpType powerUpType, out bool applied)
    {
        applied = CrushHitType != CrushHitType.None;
        if (CrushHitType == CrushHitType.PowerUpHit) PowerUpHit(hitter, PowerUpType.Line);
        if (CrushHitType != CrushHitType.Die) return false;
        LastHitter = hitter;
        return Board.DieBaseElementIfPossible(this, hitter);
    }

    protected override AElement? ChangeElement(Actor hitter)
    {
        if (!GetChangeElementID(out var id, out var stage, out var type)) return null;
        switch (type)
        {
            case ElementRandomGenerateType.Real:
                // The new element may cover more cells than the old one. All these cells must be empty or hold pieces, which are replaced.
                if (!Board.HasRoom(id, stage, Coord, static cell => cell.BaseElement?.IsPiece() is not false)) return null;
                // The new element is immune to this hitter: the same hit must not kill it too.
                var element = Board.ChangeBaseElement(id, Coord, stage, new(AsActor, hitter.UID));
                Board.InvalidatePieceFormNear(Coord);
                return element;
            case ElementRandomGenerateType.Goal:
                var groupGoalID = ElementResManager.GetElementResource(id)?.GroupGoalID ?? 0;
                Rules.ObtainGoal(MakeGoal(id, groupGoalID));
                return null;
            default:
                return null;
        }
    }
}
