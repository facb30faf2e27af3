namespace Fernwick;

/// <summary>Clears a tapped group, hits the elements beside it, and turns a large group into a power-up.</summary>
public sealed class Matches(InGameLogic logic) : ALevelRules(logic)
{
    readonly float _sideLockSeconds = 0.1f;

    // State of the current match. `_visited`: the searched cells. `_group`: the pieces that match. `_besideBases`, `_besideCovers`: elements beside
    // them that will be hit.
    readonly List<Coord> _visited = [];
    readonly List<ABaseElement> _group = [];
    readonly List<uint> _besideBases = [], _besideCovers = [];

    public void Reset()
    {
        _visited.Clear();
        _group.Clear();
        _besideBases.Clear();
        _besideCovers.Clear();
    }

    // ---- the group

    public bool IsValidMatch(Coord coord, PieceColorType pieceColorType) =>
        Board.GetCellInView(coord) is { BaseElement: { } element } cell && !Logic.IsBusyForTouch(element)
        && cell.CoverElement?.IsValidMatch(pieceColorType) is not false && element.IsValidMatch(pieceColorType);

    /// <summary>Returns true if the piece here can be matched with one beside it.</summary>
    public bool IsValidMatch(Coord coord)
    {
        if (Board.GetCellInView(coord)?.BaseElement is not { } element) return false;
        var color = element.GetPieceColorType();
        return IsValidMatch(coord, color) && HasPartner(coord, color);
    }

    public bool HasPartner(Coord coord, PieceColorType color) =>
        IsValidMatch(coord.Left(), color) || IsValidMatch(coord.Right(), color) || IsValidMatch(coord.Up(), color)
            || IsValidMatch(coord.Down(), color);

    public bool Match(Coord coord, PieceColorType pieceColorType)
    {
        if (!HasPartner(coord, pieceColorType)) return false;
        Reset();
        // A falling piece in the group blocks the whole match.
        if (!CollectGroup(coord, pieceColorType) || _group.Count == 0) return false;

        StartRoutine(_group.Count < Logic.PowerUps.RequirePieceCountMinForGeneratePowerUp
            ? ProcessShowMatchProcess(coord, pieceColorType)
            : ProcessShowMatchProcessForGeneratePowerUp(coord, pieceColorType));
        World.Sounds.Play("sfx_element_piece_hit");
        return true;
    }

    /// <summary>Collects the group, and the elements beside it that will be hit. Returns false if a piece of the group is falling.</summary>
    bool CollectGroup(Coord coord, PieceColorType color)
    {
        if (Board.GetCellInView(coord) is not { } cell) return true;
        var (element, cover) = (cell.BaseElement, cell.CoverElement);
        var isBusy = element is null || element.IsPlayingOrLockedExceptFalling();
        if (!isBusy && !element!.IsValidMatch(color) || cover?.IsValidMatch(color) is false)
        {
            if (element is not null && cover?.IsValidBEMatchHit() is not false && element.IsValidSideMatchHit(color))
                _besideBases.AddUnique(element.UID);
            if (cover?.IsValidSideMatchHit(color) is true) _besideCovers.AddUnique(cover.UID);
            return true;
        }
        if (isBusy || _visited.Contains(coord)) return true;
        _visited.Add(coord);
        if (element!.IsFalling) return false;
        _group.Add(element);
        return CollectGroup(coord.Left(), color) && CollectGroup(coord.Right(), color) && CollectGroup(coord.Up(), color)
            && CollectGroup(coord.Down(), color);
    }

    // ---- death of the group

    IEnumerator<Wait> ProcessShowMatchProcess(Coord coord, PieceColorType color)
    {
        using var move = Board.Lock(InGameLogicLockType.GeneratePowerUp);
        if (!Logic.IsFastMode()) ShowMissionEffectOfGroup(coord, color);
        Manager.MissionManager.CanShowBasicMissionEffectOnElementDieOnPlay = false;
        var sideLocks = new CellLocks();
        foreach (var element in _group)
        {
            var at = element.Coord;
            element.BurstAwayFrom(coord);
            Board.DieBaseElement(element);
            TriggerMatchHit(at, color, sideLocks);
        }
        Manager.MissionManager.CanShowBasicMissionEffectOnElementDieOnPlay = true;
        ReleaseLater(sideLocks);
        yield return Logic.Pause(Manager.ConstData.elementFallPreDelay);
    }

    /// <summary>The group flies together into the tapped cell, and becomes a power-up.</summary>
    IEnumerator<Wait> ProcessShowMatchProcessForGeneratePowerUp(Coord coord, PieceColorType color)
    {
        using var move = Board.Lock(InGameLogicLockType.GeneratePowerUp);
        var isFast = Logic.IsFastMode();
        if (!isFast) ShowMissionEffectOfGroup(coord, color);
        var cell = Board.GetCell(coord)!;
        using var closed = cell.Lock(BoardCellLockID.Match);
        var sideLocks = new CellLocks();
        foreach (var element in _group)
        {
            var at = element.Coord;
            Board.PreDieBaseElement(element);
            TriggerMatchHit(at, color, sideLocks);
            if (!isFast) element.MatchMove(cell.Pos);
        }
        ReleaseLater(sideLocks);
        while (!isFast && _group.Exists(static element => element.IsMoving)) yield return Wait.NextFrame;

        Manager.MissionManager.CanShowBasicMissionEffectOnElementDieOnPlay = false;
        var count = _group.Count;
        for (var i = 0; i < count; i++) _group[i].DieBeforeAction(false, new(i, count));
        Manager.MissionManager.CanShowBasicMissionEffectOnElementDieOnPlay = true;

        if (Logic.PowerUps.GeneratePowerUp(coord, color, count) is { } powerUp && !isFast)
        {
            World.Sounds.Play("sfx_booster_random_use2");
            if (Manager.ShowEffect("Effect/Misc/PowerUpGeneration", cell.Pos) is { } effect) powerUp.AttachEffect(effect);
        }
        yield return Logic.Pause(Manager.ConstData.elementFallPreDelayForGeneratePowerUp);
    }

    void ShowMissionEffectOfGroup(Coord coord, PieceColorType color)
    {
        if (_group.Find(element => element.Coord == coord) is { } touched)
            Manager.MissionManager.CheckShowBasicMissionEffectOnPlay(touched.ID, _group.Count, touched.Node.WorldPosition);
        else Log.Error("Level", $"touchedElement is null. coord_ : {coord}, pieceColorType_ : {color}");
    }

    // ---- elements beside the group

    void TriggerMatchHit(Coord coord, PieceColorType color, CellLocks sideLocks)
    {
        MatchHit(coord.Left(), color, sideLocks);
        MatchHit(coord.Right(), color, sideLocks);
        MatchHit(coord.Down(), color, sideLocks);
        MatchHit(coord.Up(), color, sideLocks);
    }

    /// <summary>Hits the elements in this cell. Most blockers take one hit from a group, however many of its pieces they touch.</summary>
    void MatchHit(Coord coord, PieceColorType color, CellLocks sideLocks)
    {
        if (Board.GetCell(coord) is not { } cell) return;
        if (cell.BaseElement is { } element && !element.IsPlayingOrLocked() && _besideBases.Contains(element.UID)
            && cell.CoverElement?.IsValidBEMatchHit() is not false && element.IsValidSideMatchHit(color)) Hit(element, _besideBases);
        if (cell.CoverElement is { } cover && !cover.IsPlayingOrLocked() && _besideCovers.Contains(cover.UID)
            && cover.IsValidSideMatchHit(color)) Hit(cover, _besideCovers);
        if (!Logic.IsFastMode()) ShakeUnhit(cell, color);

        void Hit(AElement target, List<uint> uids)
        {
            var (uid, isMulti) = (target.UID, target.IsValidMultiMatchHit());
            if (!target.SideMatchHit(default, color)) return;
            sideLocks.Add(cell, BoardCellLockID.SideMatchHit);
            if (!isMulti || Board.GetElement(uid) is null || !target.IsValidMultiMatchHit()) uids.Remove(uid);
        }
    }

    /// <summary>Shakes an element that counts for an open goal but can't be hit by this match.</summary>
    void ShakeUnhit(BoardCell cell, PieceColorType color)
    {
        if (cell.BaseElement is not { } element || element.IsPlayingOrLocked() || _group.Contains(element)) return;
        AElement deaf = cell.CoverElement is { } cover && cover.IsValidHold() ? cover : element;
        if (deaf.IsPiece() || deaf.IsPowerUp() || deaf.IsPlayingOrLocked() || deaf.IsValidSideMatchHit(color)) return;
        if (Goals.GetRemainGoal(deaf.ID, deaf.GroupGoalID) > 0) deaf.View?.ShakeHead();
    }

    void ReleaseLater(CellLocks sideLocks)
    {
        if (sideLocks.Count > 0) StartRoutine(ProcessWaitSideMatchHitLock(sideLocks));
    }

    IEnumerator<Wait> ProcessWaitSideMatchHitLock(CellLocks sideLocks)
    {
        using (sideLocks) yield return Logic.Pause(_sideLockSeconds);
    }
}
