namespace Fernwick;

/// A tapped group dies, hits what stands beside it, and becomes a power-up when it is large enough.
public sealed partial class InGameLogic
{
    float _waitSideMatchHitLock = 0.1f;

    // One match at a time: the lists are used again for the next.
    readonly List<Coord> _visitedCoordListForRecycle = [];
    readonly List<ABaseElement> _matchElementListForRecycle = [];
    readonly List<uint> _matchHitBEUIDListForRecycle = [], _matchHitCEUIDListForRecycle = [];

    // ---- the group

    public bool IsValidMatch(Coord coord, PieceColorType pieceColorType) =>
        _board.GetCellInView(coord) is { BaseElement: { } element } cell && !IsBusyForTouch(element)
        && cell.CoverElement?.IsValidMatch(pieceColorType) is not false && element.IsValidMatch(pieceColorType);

    /// Whether the piece here has a partner beside it.
    public bool IsValidMatch(Coord coord)
    {
        if (_board.GetCellInView(coord)?.BaseElement is not { } element) return false;
        var color = element.GetPieceColorType();
        return IsValidMatch(coord, color) && HasPartner(coord, color);
    }

    bool HasPartner(Coord coord, PieceColorType color) =>
        IsValidMatch(coord.Left(), color) || IsValidMatch(coord.Right(), color) || IsValidMatch(coord.Up(), color)
            || IsValidMatch(coord.Down(), color);

    public bool Match(Coord coord, PieceColorType pieceColorType)
    {
        if (!HasPartner(coord, pieceColorType)) return false;
        _visitedCoordListForRecycle.Clear();
        _matchElementListForRecycle.Clear();
        _matchHitBEUIDListForRecycle.Clear();
        _matchHitCEUIDListForRecycle.Clear();
        // A piece that still falls refuses the whole group.
        if (!CollectGroup(coord, pieceColorType) || _matchElementListForRecycle.Count == 0) return false;

        StartRoutine(_matchElementListForRecycle.Count < RequirePieceCountMinForGeneratePowerUp
            ? ProcessShowMatchProcess(coord, pieceColorType)
            : ProcessShowMatchProcessForGeneratePowerUp(coord, pieceColorType));
        World.Sounds.Play("sfx_element_piece_hit");
        return true;
    }

    /// Also notes what stands beside the group and would be hit. False when a member falls.
    bool CollectGroup(Coord coord, PieceColorType color)
    {
        if (_board.GetCellInView(coord) is not { } cell) return true;
        var (element, cover) = (cell.BaseElement, cell.CoverElement);
        var isBusy = element is null || element.IsPlayingOrLockedExceptFalling();
        if (!isBusy && !element!.IsValidMatch(color) || cover?.IsValidMatch(color) is false)
        {
            if (element is not null && cover?.IsValidBEMatchHit() is not false && element.IsValidSideMatchHit(color))
                _matchHitBEUIDListForRecycle.AddUnique(element.UID);
            if (cover?.IsValidSideMatchHit(color) is true) _matchHitCEUIDListForRecycle.AddUnique(cover.UID);
            return true;
        }
        if (isBusy || _visitedCoordListForRecycle.Contains(coord)) return true;
        _visitedCoordListForRecycle.Add(coord);
        if (element!.IsFalling) return false;
        _matchElementListForRecycle.Add(element);
        return CollectGroup(coord.Left(), color) && CollectGroup(coord.Right(), color) && CollectGroup(coord.Up(), color)
            && CollectGroup(coord.Down(), color);
    }

    // ---- its end

    IEnumerator<Wait> ProcessShowMatchProcess(Coord coord, PieceColorType color)
    {
        using var move = Lock(InGameLogicLockType.GeneratePowerUp);
        if (!IsFastMode()) ShowMissionEffectOfGroup(coord);
        CanShowBasicMissionEffectOnElementDieOnPlay = false;
        var sideLocks = new CellLocks();
        foreach (var element in _matchElementListForRecycle)
        {
            var at = element.Coord;
            element.BurstAwayFrom(coord);
            DieBaseElement(element);
            TriggerMatchHit(at, color, sideLocks);
        }
        CanShowBasicMissionEffectOnElementDieOnPlay = true;
        ReleaseLater(sideLocks);
        yield return Pause(_igm.ConstData.elementFallPreDelay);
    }

    /// The group flies together into the tapped cell.
    IEnumerator<Wait> ProcessShowMatchProcessForGeneratePowerUp(Coord coord, PieceColorType color)
    {
        using var move = Lock(InGameLogicLockType.GeneratePowerUp);
        var isFast = IsFastMode();
        if (!isFast) ShowMissionEffectOfGroup(coord);
        var cell = _board.GetCell(coord)!;
        using var closed = cell.Lock(BoardCellLockID.Match);
        var sideLocks = new CellLocks();
        foreach (var element in _matchElementListForRecycle)
        {
            var at = element.Coord;
            PreDieBaseElement(element);
            TriggerMatchHit(at, color, sideLocks);
            if (!isFast) element.MatchMove(cell.Pos);
        }
        ReleaseLater(sideLocks);
        while (!isFast && _matchElementListForRecycle.Exists(static element => element.IsMoving)) yield return Wait.NextFrame;

        CanShowBasicMissionEffectOnElementDieOnPlay = false;
        var count = _matchElementListForRecycle.Count;
        for (var i = 0; i < count; i++) _matchElementListForRecycle[i].DieBeforeAction(false, new(i, count));
        CanShowBasicMissionEffectOnElementDieOnPlay = true;

        if (GeneratePowerUp(coord, color, count) is { } powerUp && !isFast)
        {
            World.Sounds.Play("sfx_booster_random_use2");
            if (_igm.ShowEffect("Effect/Misc/PowerUpGeneration", cell.Pos) is { } effect) powerUp.AttachEffect(effect);
        }
        yield return Pause(_igm.ConstData.elementFallPreDelayForGeneratePowerUp);
    }

    void ShowMissionEffectOfGroup(Coord coord)
    {
        if (_matchElementListForRecycle.Find(element => element.Coord == coord) is { } touched)
            CheckShowBasicMissionEffectOnPlay(touched.ID, _matchElementListForRecycle.Count, touched.Node.WorldPosition);
    }

    // ---- what stands beside it

    void TriggerMatchHit(Coord coord, PieceColorType color, CellLocks sideLocks)
    {
        MatchHit(coord.Left(), color, sideLocks);
        MatchHit(coord.Right(), color, sideLocks);
        MatchHit(coord.Down(), color, sideLocks);
        MatchHit(coord.Up(), color, sideLocks);
    }

    /// Most blockers take one hit from a group, however many of its pieces they touch.
    void MatchHit(Coord coord, PieceColorType color, CellLocks sideLocks)
    {
        if (_board.GetCell(coord) is not { } cell) return;
        if (cell.BaseElement is { } element && !element.IsPlayingOrLocked() && _matchHitBEUIDListForRecycle.Contains(element.UID)
            && cell.CoverElement?.IsValidBEMatchHit() is not false && element.IsValidSideMatchHit(color)) Hit(element, _matchHitBEUIDListForRecycle);
        if (cell.CoverElement is { } cover && !cover.IsPlayingOrLocked() && _matchHitCEUIDListForRecycle.Contains(cover.UID)
            && cover.IsValidSideMatchHit(color)) Hit(cover, _matchHitCEUIDListForRecycle);

        void Hit(AElement target, List<uint> uids)
        {
            var (uid, isMulti) = (target.UID, target.IsValidMultiMatchHit());
            if (!target.SideMatchHit(default, color)) return;
            sideLocks.Add(cell, BoardCellLockID.SideMatchHit);
            if (!isMulti || _board.GetElement(uid) is null || !target.IsValidMultiMatchHit()) uids.Remove(uid);
        }
    }

    void ReleaseLater(CellLocks sideLocks)
    {
        if (sideLocks.Count > 0) StartRoutine(ProcessWaitSideMatchHitLock(sideLocks));
    }

    IEnumerator<Wait> ProcessWaitSideMatchHitLock(CellLocks sideLocks)
    {
        using (sideLocks) yield return Pause(_waitSideMatchHitLock);
    }

    /// As if a group had died here: a colour power-up clears single pieces.
    public void TriggerMatchHit(Coord coord, Actor hitter, PieceColorType pieceColorType, List<uint> dontHitUIDList)
    {
        MatchHit(coord.Left());
        MatchHit(coord.Right());
        MatchHit(coord.Down());
        MatchHit(coord.Up());

        void MatchHit(Coord at)
        {
            if (_board.GetCell(at) is not { } cell) return;
            if (cell.CoverElement?.IsValidBEMatchHit() is not false) Hit(cell.BaseElement);
            Hit(cell.CoverElement);
        }

        void Hit(AElement? target)
        {
            if (target is null || target.IsPlayingOrLocked() || dontHitUIDList.Contains(target.UID) || !target.IsValidSideMatchHit(pieceColorType))
                return;
            var (uid, isMulti) = (target.UID, target.IsValidMultiMatchHit());
            if (target.SideMatchHit(hitter, pieceColorType)
                && !(isMulti && target.UID == uid && target.IsValidMultiMatchHit())) dontHitUIDList.Add(uid);
        }
    }

    public bool IsValidSideMatchHit(Coord coord, PieceColorType pieceColorType) =>
        _board.GetCellInView(coord) is { } cell && (cell.CoverElement?.IsValidSideMatchHit(pieceColorType) is true
        || cell.CoverElement?.IsValidBEMatchHit() is not false && cell.BaseElement?.IsValidSideMatchHit(pieceColorType) is true);
}
