namespace Fernwick;

/// Which booster would help now, asked once a second, and all the time near the end.
public sealed partial class UIInGameBoosterInfo
{
    float _checkBoosterNotiTerm = 1;
    int _notiBoosterID;
    bool _isNotiStrong;
    double _nextHop;

    /// Where a row and a column are worth the same, the choice holds until the next move: a touch that is none turns the hint off for a moment.
    (uint MoveUID, int BoosterID) _evenChoice;

    static readonly List<PowerUpType> _powerUpTypeListForNonNoti = [PowerUpType.Color, PowerUpType.Color];

    IEnumerator<Wait> ProcessCheckBoosterNoti()
    {
        while (true)
        {
            yield return Wait.Seconds(IsLate || _call.Active ? TermForCall : _checkBoosterNotiTerm);
            CheckBoosterNoti();
            CheckCall();
        }
    }

    bool IsLate => _level.GoalManager.MoveCount <= ConstDataManager.I.Data.boosterInGameNotiRemainMove;

    void CheckBoosterNoti()
    {
        if (BehaviorTreeManager.I is { IsRunning: true }) return;
        var (logic, constants) = (_level.Logic, ConstDataManager.I.Data);
        if (_level.State != InGameState.Play || logic.IsPlayingOrWaiting() || logic.IsSkillReserved()
            || _level.DieActionElementManager.ContainsByID(ElementIDs.BE_ID_POWERUP_COLOR_COLOR))
        {
            DisableBoosterNoti();
            return;
        }
        var tap = FindWinningTap();
        if (tap is not null && (IsTapMissed || _level.GoalManager.MoveCount == 1)) ShowTap(tap);
        if (logic.Boosters.GetInfiniteBoosterIDs() is [.., var free]) EnableBoosterNoti(free, true);
        else if (logic.PowerUps.HasCombination(_powerUpTypeListForNonNoti) || tap is not null) DisableBoosterNoti();
        else if (!IsLate && World.Clock.Now - logic.BlockerScores.LastWorthInputTime < constants.boosterInGameNotiNoWorthInputTime)
            DisableBoosterNoti();
        else if (FindHelp(IsLate) is > 0 and var boosterID) EnableBoosterNoti(boosterID, IsLate);
        else if (!IsAtHand(_notiBoosterID)) DisableBoosterNoti();
    }

    /// 0 when nothing stands out: then the last hint stays.
    int FindHelp(bool isLate)
    {
        if (_boosterButtonList.Find(static button => button.HasTimeBased) is { } timeBased) return timeBased.Data.ID;
        // A wheel may miss what is left; boosters that hit all of it don't. What else is in the way doesn't matter any more then.
        if (isLate && FindLast(_level.GoalManager.GetRemainGoalTotal()) is > 0 and var last) return last;
        if (MayBeNearlyOut && IsInReach()) return FindForLast();
        if (IsAtHand(BoosterIDs.FORTUNE) && HasLoneColorPowerUp()) return BoosterIDs.FORTUNE;
        var line = FindBestLine(IsWorthHitting);
        return line > 0 || !IsNearlyOut ? line : FindForGoals();
    }

    int FindLast(int missing) => missing == 1 && IsAtHand(BoosterIDs.DART) ? BoosterIDs.DART : missing > 0 ? FindBestLine(IsLastHit, missing) : 0;

    /// Pieces that are a goal count as well now, and each single one.
    int FindForGoals()
    {
        if (FindBestLine(IsGoal) is > 0 and var line) return line;
        return IsAtHand(BoosterIDs.DART) && _level.Board.CellsInView.Exists(IsGoal) ? BoosterIDs.DART : FindBestLine(IsGoal, least: 1);
    }

    /// Whoever would see it would have made it by now.
    bool IsTapMissed => World.Clock.Now - _lastMoveTime > SecondsToSeeTap;

    /// As when a vine is overlooked: its pieces hop, or the power-up.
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

    /// A tap that brings all that is missing: a booster would be wasted. What falls or is set off after it doesn't count.
    ABaseElement? FindWinningTap()
    {
        // Asked all the time: it leaves no garbage behind while the end is far.
        var (missing, count) = (_level.GoalManager.GetRemainGoalTotal(), 0);
        foreach (var cell in _level.Board.CellsInView) if (IsLastHit(cell)) count++;
        if (missing == 0 || count < missing) return null;
        var targets = _level.Board.CellsInView.FindAll(IsLastHit);
        foreach (var cell in _level.Board.CellsInView)
            if (cell.BaseElement is { } touched && FindReach(touched) is { } isHit && BringsAll(targets.FindAll(target => isHit(target.Coord))))
                return touched;
        return null;
    }

    /// Null when a tap there does nothing.
    Predicate<Coord>? FindReach(ABaseElement touched)
    {
        var (logic, board) = (_level.Logic, _level.Board);
        if (touched is ABE_PowerUp powerUp) return logic.PowerUps.FindReach(powerUp);
        if (touched is not BE_Piece { ConnectedCount: > 1, PieceColorType: var color }) return null;
        List<Coord> group = [];
        logic.PieceForms.RecurGetConnectedPiece(color, touched.Coord, group);
        return coord => group.Contains(coord) || group.Exists(coord.IsSide) && board.IsValidSideMatchHit(coord, color);
    }

    /// Large things lie in several cells, and count once.
    bool BringsAll(List<BoardCell> hits) => _level.GoalManager.OpenGoals.TrueForAll(goal =>
        hits.Select(FindHit).Distinct().Count(element => InGameManager.CountsFor(goal.ID, element!)) >= goal.remainingCount);

    /// What lies under something, or takes several hits, is still there after the next one.
    bool IsLastHit(BoardCell cell) =>
        IsGoal(cell) && FindHit(cell) is { } hit && IsGoal(hit) && hit.CountHitsLeft() <= 1;

    static AElement? FindHit(BoardCell cell) => (AElement?)cell.CoverElement ?? cell.BaseElement;

    /// A hint never leads into the shop.
    bool IsAtHand(int boosterID) => GetBoosterButton(boosterID) is { HasBooster: true };

    UIInGameBoosterButton? GetBoosterButton(int boosterID)
    {
        foreach (var button in _boosterButtonList) if (button.Data.ID == boosterID) return button;
        return null;
    }

    /// The wheel brings it company. One that has some only wants a tap.
    bool HasLoneColorPowerUp()
    {
        foreach (var cell in _level.Board.CellsInView)
            if (ElementIDs.IsPowerUpID_Color(cell.BaseElement?.ID ?? 0) && !_level.Logic.PowerUps.IsBesidePowerUp(cell.Coord)) return true;
        return false;
    }

    /// A row or a column with at least so many things to hit.
    int FindBestLine(Predicate<BoardCell> isMeant, int least = 2)
    {
        var (row, column) = CountBestLines(isMeant);
        if (row < least && column < least) return 0;
        if (row != column) return row > column ? BoosterIDs.PARTYBLOWER : BoosterIDs.BOWLING;
        var move = _level.Logic.MoveUID;
        if (_notiBoosterID is BoosterIDs.PARTYBLOWER or BoosterIDs.BOWLING) _evenChoice = (move, _notiBoosterID);
        else if (_evenChoice.MoveUID != move)
            _evenChoice = (move, World.Random.Range(0, 2) == 0 ? BoosterIDs.PARTYBLOWER : BoosterIDs.BOWLING);
        return _evenChoice.BoosterID;
    }

    /// How much the boosters at hand would hit there.
    (int Row, int Column) CountBestLines(Predicate<BoardCell> isMeant)
    {
        Span<int> rows = stackalloc int[Board.HEIGHT_MAX], columns = stackalloc int[Board.WIDTH_MAX];
        foreach (var cell in _level.Board.CellsInView)
        {
            if (!isMeant(cell)) continue;
            rows[cell.Coord.y]++;
            columns[cell.Coord.x]++;
        }
        return (IsAtHand(BoosterIDs.PARTYBLOWER) ? Most(rows) : 0, IsAtHand(BoosterIDs.BOWLING) ? Most(columns) : 0);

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

    /// Also of what brings one forth with each hit, such as a machine full of sweets.
    GoalInfo? FindGoal(AElement element) => FindMissing(element.ID, element.GroupGoalID)
        ?? (element is BE_Common common && common.GetStageData() is { elementGenerateType: ElementGenerateType.Goal } stage
            ? FindMissing(stage.generateByHitStage_ID) : null);

    GoalInfo? FindMissing(int goalID, int groupGoalID = 0) =>
        _level.GoalManager.GetGoalInfo(goalID, groupGoalID) is { remainingCount: > 0 } goal ? goal : null;

    void EnableBoosterNoti(int boosterID, bool isStrong)
    {
        if (boosterID == _notiBoosterID && isStrong == _isNotiStrong) return;
        DisableBoosterNoti();
        (_notiBoosterID, _isNotiStrong) = (boosterID, isStrong);
        GetBoosterButton(boosterID)?.SetNoti(isStrong ? UIInGameBoosterButton.NotiState.NotiStrong : UIInGameBoosterButton.NotiState.NotiWeak);
    }

    void DisableBoosterNoti()
    {
        if (_notiBoosterID != 0) GetBoosterButton(_notiBoosterID)?.SetNoti(UIInGameBoosterButton.NotiState.None);
        _notiBoosterID = 0;
    }
}
