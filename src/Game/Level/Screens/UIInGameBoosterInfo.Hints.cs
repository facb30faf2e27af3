namespace Fernwick;

/// <summary>Finds the booster that would help most: once a second, and more often near the end.</summary>
public sealed partial class UIInGameBoosterInfo
{
    float _secondsBetweenChecks = 1;
    int _hintedBoosterID;
    bool _isHintStrong;
    double _nextHop;

    /// <summary>The chosen booster when a row and a column are equally useful. The choice is kept until the next move, because a tap that is no move
    /// switches the hint off for a moment.</summary>
    (uint MoveUID, int BoosterID) _evenChoice;

    static readonly List<PowerUpType> _twoCandyWheels = [PowerUpType.Color, PowerUpType.Color];

    IEnumerator<Wait> ProcessCheckBoosterNoti()
    {
        while (true)
        {
            yield return Wait.Seconds(IsLate || _call.Active ? TermForCall : _secondsBetweenChecks);
            UpdateBoosterHint();
            UpdateCall();
        }
    }

    bool IsLate => _level.GoalManager.MoveCount <= ConstDataManager.I.Data.boosterInGameNotiRemainMove;

    void UpdateBoosterHint()
    {
        if (BehaviorTreeManager.I is { IsRunning: true }) return;
        var (logic, constants) = (_level.Logic, ConstDataManager.I.Data);
        if (_level.State != InGameState.Play || logic.IsPlayingOrWaiting() || logic.IsSkillReserved()
            || _level.DieActionElementManager.ContainsByID(ElementIDs.PowerUpColorColor))
        {
            DisableBoosterNoti();
            return;
        }
        var tap = FindWinningTap();
        if (tap is not null && (IsTapMissed || _level.GoalManager.MoveCount == 1)) ShowTap(tap);
        if (logic.Boosters.GetInfiniteBoosterIDs() is [.., var free]) EnableBoosterNoti(free, true);
        else if (logic.PowerUps.HasCombination(_twoCandyWheels) || tap is not null) DisableBoosterNoti();
        else if (!IsLate && World.Clock.Now - logic.BlockerScores.LastWorthInputTime < constants.boosterInGameNotiNoWorthInputTime)
            DisableBoosterNoti();
        else if (FindHelp(IsLate) is > 0 and var boosterID) EnableBoosterNoti(boosterID, IsLate);
        else if (!IsAtHand(_hintedBoosterID)) DisableBoosterNoti();
    }

    /// <summary>Returns the booster that would help most, or 0 if none stands out: then the last hint stays.</summary>
    int FindHelp(bool isLate)
    {
        if (_boosterButtonList.Find(static button => button.HasTimeBased) is { } timeBased) return timeBased.Data.ID;
        // Near the end, prefer a booster that hits everything that is missing: a power-up from the wheel may miss some of it, and other blockers
        // don't matter any more.
        if (isLate && FindLast(_level.GoalManager.GetRemainGoalTotal()) is > 0 and var last) return last;
        if (MayBeNearlyOut && IsInReach()) return FindForLast();
        if (IsAtHand(BoosterIDs.Fortune) && HasLoneColorPowerUp()) return BoosterIDs.Fortune;
        var line = FindBestLine(IsWorthHitting);
        return line > 0 || !IsNearlyOut ? line : FindForGoals();
    }

    int FindLast(int missing) => missing == 1 && IsAtHand(BoosterIDs.Dart) ? BoosterIDs.Dart : missing > 0 ? FindBestLine(IsLastHit, missing) : 0;

    /// <summary>Returns the booster that hits most goals. Here pieces count too, and a single hit is enough.</summary>
    int FindForGoals()
    {
        if (FindBestLine(IsGoal) is > 0 and var line) return line;
        return IsAtHand(BoosterIDs.Dart) && _level.Board.CellsInView.Exists(IsGoal) ? BoosterIDs.Dart : FindBestLine(IsGoal, least: 1);
    }

    /// <summary>True if the player has had enough time to see the tap that would win.</summary>
    bool IsTapMissed => World.Clock.Now - _lastMoveTime > SecondsToSeeTap;

    /// <summary>Lets the winning group hop, or the winning power-up.</summary>
    void ShowTap(ABaseElement touched)
    {
        if (World.Clock.Now < _nextHop) return;
        _nextHop = World.Clock.Now + InGameManager.PauseBetweenHops;
        List<Coord> group = [];
        if (touched is BE_Piece piece) _level.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, piece.Coord, group);
        else group.Add(touched.Coord);
        foreach (var coord in group) _level.Hop(_level.Board.GetBaseElement(coord)!);
    }

    bool IsWonByTap() => FindWinningTap() is not null;

    /// <summary>Returns an element that the player can tap to win the level, or null. While there is one, no booster is shown, because it would be
    /// wasted. Counts only direct hits, and not elements that fall or go off later.</summary>
    ABaseElement? FindWinningTap()
    {
        // Called all the time, so allocate nothing while the end is far away.
        var (missing, count) = (_level.GoalManager.GetRemainGoalTotal(), 0);
        foreach (var cell in _level.Board.CellsInView) if (IsLastHit(cell)) count++;
        if (missing == 0 || count < missing) return null;
        var targets = _level.Board.CellsInView.FindAll(IsLastHit);
        foreach (var cell in _level.Board.CellsInView)
            if (cell.BaseElement is { } touched && FindReach(touched) is { } isHit && BringsAll(targets.FindAll(target => isHit(target.Coord))))
                return touched;
        return null;
    }

    /// <summary>Returns a test for the cells that a tap here hits, or null if the tap does nothing.</summary>
    Predicate<Coord>? FindReach(ABaseElement touched)
    {
        var (logic, board) = (_level.Logic, _level.Board);
        if (touched is ABE_PowerUp powerUp) return logic.PowerUps.FindReach(powerUp);
        if (touched is not BE_Piece { ConnectedCount: > 1, PieceColorType: var color }) return null;
        List<Coord> group = [];
        logic.PieceForms.RecurGetConnectedPiece(color, touched.Coord, group);
        return coord => group.Contains(coord) || group.Exists(coord.IsSide) && board.IsValidSideMatchHit(coord, color);
    }

    /// <summary>Returns true if these hits reach all goals. An element of several cells counts once.</summary>
    bool BringsAll(List<BoardCell> hits) => _level.GoalManager.OpenGoals.TrueForAll(goal =>
        hits.Select(FindHit).Distinct().Count(element => InGameManager.CountsFor(goal.ID, element!)) >= goal.remainingCount);

    /// <summary>Returns true if a single hit in this cell counts for a goal. False below a cover, and if the element takes several hits.</summary>
    bool IsLastHit(BoardCell cell) =>
        IsGoal(cell) && FindHit(cell) is { } hit && IsGoal(hit) && hit.CountHitsLeft() <= 1;

    static AElement? FindHit(BoardCell cell) => (AElement?)cell.CoverElement ?? cell.BaseElement;

    /// <summary>Returns true if the player has the booster: a hint must not lead into the shop.</summary>
    bool IsAtHand(int boosterID) => GetBoosterButton(boosterID) is { HasBooster: true };

    UIInGameBoosterButton? GetBoosterButton(int boosterID)
    {
        foreach (var button in _boosterButtonList) if (button.Data.ID == boosterID) return button;
        return null;
    }

    /// <summary>Returns true if a colour power-up has no other power-up beside it: the wheel can make one there.</summary>
    bool HasLoneColorPowerUp()
    {
        foreach (var cell in _level.Board.CellsInView)
            if (ElementIDs.IsPowerUpID_Color(cell.BaseElement?.ID ?? 0) && !_level.Logic.PowerUps.IsBesidePowerUp(cell.Coord)) return true;
        return false;
    }

    /// <summary>Returns the booster for the row or column with the most hits, or 0 if both have fewer than `least`.</summary>
    int FindBestLine(Predicate<BoardCell> isMeant, int least = 2)
    {
        var (row, column) = CountBestLines(isMeant);
        if (row < least && column < least) return 0;
        if (row != column) return row > column ? BoosterIDs.PartyBlower : BoosterIDs.Bowling;
        var move = _level.Logic.MoveUID;
        if (_hintedBoosterID is BoosterIDs.PartyBlower or BoosterIDs.Bowling) _evenChoice = (move, _hintedBoosterID);
        else if (_evenChoice.MoveUID != move)
            _evenChoice = (move, World.Random.Range(0, 2) == 0 ? BoosterIDs.PartyBlower : BoosterIDs.Bowling);
        return _evenChoice.BoosterID;
    }

    /// <summary>Returns the hits in the best row and in the best column; 0 if the player doesn't have the booster for it.</summary>
    (int Row, int Column) CountBestLines(Predicate<BoardCell> isMeant)
    {
        Span<int> rows = stackalloc int[Board.HeightMax], columns = stackalloc int[Board.WidthMax];
        foreach (var cell in _level.Board.CellsInView)
        {
            if (!isMeant(cell)) continue;
            rows[cell.Coord.y]++;
            columns[cell.Coord.x]++;
        }
        return (IsAtHand(BoosterIDs.PartyBlower) ? Most(rows) : 0, IsAtHand(BoosterIDs.Bowling) ? Most(columns) : 0);

        static int Most(ReadOnlySpan<int> counts)
        {
            var most = 0;
            foreach (var count in counts) most = Math.Max(most, count);
            return most;
        }
    }

    static bool IsWorthHitting(BoardCell cell)
    {
        if (cell.CoverElement is { } cover)
        {
            if (cover.IsValidBoosterHit()) return true;
            if (!cover.IsValidBEBoosterHit()) return false;
        }
        return cell.BaseElement is { } element && element.IsBlocker() && element.IsValidBoosterHit();
    }

    bool IsGoal(BoardCell cell) => _level.Board.IsValidBoosterHit(cell.Coord) && (IsGoal(cell.CoverElement) || IsGoal(cell.BaseElement));

    bool IsGoal(AElement? element) => element is not null && FindGoal(element) is not null;

    /// <summary>Returns the open goal that a hit on this element counts for, also if the hit makes something that counts,
    /// such as a sweet from a machine.</summary>
    GoalInfo? FindGoal(AElement element) => FindMissing(element.ID, element.GroupGoalID)
        ?? (element is BE_Common common && common.GetStageData() is { elementGenerateType: ElementGenerateType.Goal } stage
            ? FindMissing(stage.generateByHitStage_ID) : null);

    GoalInfo? FindMissing(int goalID, int groupGoalID = 0) =>
        _level.GoalManager.GetGoalInfo(goalID, groupGoalID) is { remainingCount: > 0 } goal ? goal : null;

    void EnableBoosterNoti(int boosterID, bool isStrong)
    {
        if (boosterID == _hintedBoosterID && isStrong == _isHintStrong) return;
        DisableBoosterNoti();
        (_hintedBoosterID, _isHintStrong) = (boosterID, isStrong);
        GetBoosterButton(boosterID)?.SetHint(isStrong ? UIInGameBoosterButton.NotiState.Strong : UIInGameBoosterButton.NotiState.Weak);
    }

    void DisableBoosterNoti()
    {
        if (_hintedBoosterID != 0) GetBoosterButton(_hintedBoosterID)?.SetHint(UIInGameBoosterButton.NotiState.None);
        _hintedBoosterID = 0;
    }
}
