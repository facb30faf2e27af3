namespace Fernwick;

/// Power-ups that the player brings along, and those that a row of wins gives. What finds no place waits for a later move.
public sealed partial class InGameLogic
{
    const string DimmerAfterTouch = "InGameLogic.ProcessPrePlayBoosterAfterTouch";

    float _prePlayBoosterTerm = 0.3f, _winStreakObjectDelay = 1, _winStreakPrePlayBoosterDelay = 0.4f, _winStreakPrePlayBoosterTerm = 0.3f,
        _delayAfterPlacePrePlayBooster = 1;

    List<PrePlayBoosterInfo> _remainPrePlayBoosterInfoList = [], _remainWinStreakPrePlayBoosterInfoList = [];
    bool _hasRemainPrePlayBooster;
    int _winStreakPrePlayBoosterRunningIndex = -1, _winStreakDataID;

    /// Shows the row of wins: its ID, how often it was shown before, and whether all of its power-ups find a place.
    public Func<int, int, bool, IEnumerator<Wait>>? ShowPrePlayBoosterWinStreakObject { get; set; }

    /// Shows what the player has brought along.
    public Action<IReadOnlyList<PrePlayBoosterType>>? ShowPrePlayBoosters { get; set; }

    /// Show how one of them flies to its cell; there it lies when that has ended.
    public Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? FlyPrePlayBooster { get; set; }
    public Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? FlyWinStreakBooster { get; set; }

    void ResetPrePlayBooster()
    {
        (_hasRemainPrePlayBooster, _winStreakPrePlayBoosterRunningIndex, _winStreakDataID) = (false, -1, 0);
        _remainPrePlayBoosterInfoList = [];
        _remainWinStreakPrePlayBoosterInfoList = [];
    }

    /// Before the first tap, unless the level wants them later.
    IEnumerator<Wait> ProcessPrePlayBooster(PrePlayBoosterInfo[]? prePlayBoosterInfos, int winStreakDataID,
        PrePlayBoosterInfo[]? winStreakPrePlayBoosterInfos)
    {
        _winStreakDataID = winStreakDataID;
        var ofWins = new List<PrePlayBoosterInfo>();
        if (winStreakDataID != 0)
        {
            if (DataManager.I.GetWinStreakData(winStreakDataID) is not { } row)
                Log.Error("Level", $"Not found WinStreakData. ID : {winStreakDataID}");
            else for (var i = 0; i < row.rewardPrePlayBoosterTypes.Length; i++)
                ofWins.Add(new() { boosterType = row.rewardPrePlayBoosterTypes[i], count = row.rewardPrePlayBoosterCounts[i] });
        }
        ofWins.AddRange(winStreakPrePlayBoosterInfos ?? []);
        var own = new List<PrePlayBoosterInfo>(prePlayBoosterInfos ?? []);
        DropWhatWasGivenBack();
        if (own.Count > 0) RecordUnusedPrePlayBoosters([.. _remainPrePlayBoosterInfoList, .. own]);
        if (_tryDifficultySequenceData?.prePlayBoosterMoveCount > 0)
        {
            _remainPrePlayBoosterInfoList.AddRange(own);
            _remainWinStreakPrePlayBoosterInfoList.AddRange(ofWins);
            _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
            yield break;
        }
        yield return Wait.For(PlayPrePlayBoosters(own, ofWins));
    }

    bool HasRemainPrePlayBooster() => _remainPrePlayBoosterInfoList.Count > 0 || _remainWinStreakPrePlayBoosterInfoList.Count > 0;

    IEnumerator<Wait> PlayPrePlayBoosters(List<PrePlayBoosterInfo> own, List<PrePlayBoosterInfo> ofWins)
    {
        using (Lock(InGameLogicLockType.PrePlayBooster))
        {
            yield return Wait.For(PlacePrePlayBoosters(own, ofWins));
            if (_placedPrePlayBooster) yield return Pause(_delayAfterPlacePrePlayBooster);
        }
        UpdatePieceForm();
    }

    /// As soon as the board rests after a move.
    IEnumerator<Wait> ProcessPrePlayBoosterAfterTouch()
    {
        if (Goals.ElapsedMoveCount < _tryDifficultySequenceData?.prePlayBoosterMoveCount || ContainsLock(InGameLogicLockType.PrePlayBooster)
            || ContainsLock(InGameLogicLockType.WaitingPrePlayBooster)) yield break;
        using (Lock(InGameLogicLockType.WaitingPrePlayBooster))
        {
            while (IsStrictPlaying || ContainsLock(InGameLogicLockType.WaitingSkill) || ContainsLock(InGameLogicLockType.SkillGauge))
                yield return Wait.NextFrame;
        }
        if (_igm.State != InGameState.Play) yield break;

        DropWhatWasGivenBack();
        using var touches = _igm.HoldTouches(DimmerAfterTouch);
        var (own, ofWins) = (_remainPrePlayBoosterInfoList, _remainWinStreakPrePlayBoosterInfoList);
        _remainPrePlayBoosterInfoList = [];
        _remainWinStreakPrePlayBoosterInfoList = [];
        yield return Wait.For(PlayPrePlayBoosters(own, ofWins));
    }

    // ---- placing

    IEnumerator<Wait> PlacePrePlayBoosters(List<PrePlayBoosterInfo> own, List<PrePlayBoosterInfo> ofWins)
    {
        var places = FindPlacesForPrePlayBoosters();
        var waiting = TakeTurns(own);
        if (waiting.Count > 0 && places.Count > 0 && !IsFastMode()) ShowPrePlayBoosters?.Invoke(waiting);
        yield return Wait.For(PlaceAll(waiting, places, _prePlayBoosterTerm, FlyPrePlayBooster));
        foreach (var type in waiting) _remainPrePlayBoosterInfoList.Add(new() { boosterType = type, count = 1 });
        if (own.Count > 0) RecordUnusedPrePlayBoosters(_remainPrePlayBoosterInfoList);

        waiting = TakeTurns(ofWins);
        if (waiting.Count > 0 && places.Count > 0)
        {
            yield return Pause(own.Count == 0 ? 0 : _winStreakObjectDelay);
            _winStreakPrePlayBoosterRunningIndex++;
            if (!IsFastMode() && ShowPrePlayBoosterWinStreakObject is not null)
                StartRoutine(ShowPrePlayBoosterWinStreakObject(_winStreakDataID, _winStreakPrePlayBoosterRunningIndex,
                    places.Count >= waiting.Count));
            yield return Pause(_winStreakPrePlayBoosterDelay);
            yield return Wait.For(PlaceAll(waiting, places, _winStreakPrePlayBoosterTerm, FlyWinStreakBooster));
        }
        foreach (var type in waiting) _remainWinStreakPrePlayBoosterInfoList.Add(new() { boosterType = type, count = 1 });
        _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
        UpdatePieceForm();
    }

    /// One of each type in turn, the strongest first.
    static List<PrePlayBoosterType> TakeTurns(List<PrePlayBoosterInfo> infos)
    {
        Span<int> left = stackalloc int[4];
        foreach (var info in infos)
            if (info.boosterType is >= PrePlayBoosterType.Line and <= PrePlayBoosterType.Color) left[(int)info.boosterType] += info.count;
        var turns = new List<PrePlayBoosterType>();
        while (left[1] + left[2] + left[3] > 0)
        {
            for (var type = 3; type >= 1; type--)
            {
                if (left[type] <= 0) continue;
                left[type]--;
                turns.Add((PrePlayBoosterType)type);
            }
        }
        return turns;
    }

    /// Each place with what the level says of it: lower numbers come first.
    List<(int priority, Coord coord)> FindPlacesForPrePlayBoosters()
    {
        var places = new List<(int, Coord)>();
        foreach (var coord in FindUsablePieces()) places.Add((_igm.LevelData_Board.GetPrePlayBoosterPriority(coord), coord));
        return places;
    }

    /// One after the other, as long as there is room. What finds none stays in the list.
    IEnumerator<Wait> PlaceAll(List<PrePlayBoosterType> waiting, List<(int priority, Coord coord)> places, float term,
        Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? fly)
    {
        var flights = new List<Routine>();
        while (waiting.Count > 0 && places.Count > 0)
        {
            yield return Pause(term);
            flights.Add(StartRoutine(PlacePrePlayBooster(waiting.PopAt(0), places, IsFastMode() ? null : fly)));
        }
        while (flights.Exists(static flight => flight.IsRunning)) yield return Wait.NextFrame;
    }

    IEnumerator<Wait> PlacePrePlayBooster(PrePlayBoosterType type, List<(int priority, Coord coord)> places,
        Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? fly)
    {
        var (id, coord) = TakePlace(type, places);
        if (fly is not null) yield return Wait.For(fly(type, coord));
        PutPowerUp(id, coord);
        _placedPrePlayBooster = true;
    }

    /// Which power-up it will be, and where.
    (int PowerUpID, Coord Coord) TakePlace(PrePlayBoosterType type, List<(int priority, Coord coord)> places)
    {
        var color = type == PrePlayBoosterType.Color ? _availableColorTypeList.GetRandom() : PieceColorType.None;
        var id = type switch
        {
            PrePlayBoosterType.Line => ElementIDs.GetPowerUpID_Line(FlipLineDir()),
            PrePlayBoosterType.Area => ElementIDs.BE_ID_POWERUP_AREA,
            _ => ElementIDs.GetPowerUpID_Color(color),
        };
        var first = places.Min(static place => place.priority);
        var candidates = places.FindAll(place => place.priority == first);
        if (color != PieceColorType.None
            && candidates.FindAll(place => _board.GetBaseElement(place.coord)?.GetPieceColorType() == color) is { Count: > 0 } same)
                candidates = same;
        var chosen = candidates.GetRandom();
        places.Remove(chosen);
        return (id, chosen.coord);
    }

    /// Whoever buys something during the level is settled with then: what waited for a place is the player's again.
    void DropWhatWasGivenBack()
    {
        if (!_igm.StartInfo.saveResult) return;
        var record = LevelNotes.LoadUsedBoosterInfo();
        foreach (var kind in _remainPrePlayBoosterInfoList.GroupBy(static info => info.boosterType).ToArray())
        {
            if (IsUnlimited(kind.Key)) continue;
            for (var given = kind.Sum(static info => info.count) - record.GetUnusedPrePlayBoosterCount(kind.Key); given > 0;)
            {
                var info = _remainPrePlayBoosterInfoList.FindLast(info => info.boosterType == kind.Key)!;
                var taken = Math.Min(given, info.count);
                given -= taken;
                if ((info.count -= taken) == 0) _remainPrePlayBoosterInfoList.Remove(info);
            }
        }
    }

    bool IsUnlimited(PrePlayBoosterType type) => _igm.StartInfo.activatedTimeBasedTypes?.Contains(type.ToTimeBasedType()) is true;

    /// What still waits is given back if the game ends before it is placed. What an unlimited item gave was never paid for.
    void RecordUnusedPrePlayBoosters(List<PrePlayBoosterInfo> waiting)
    {
        if (!_igm.StartInfo.saveResult) return;
        var record = LevelNotes.LoadUsedBoosterInfo();
        record.unusedPrePlayBoosterInfoList = [];
        foreach (var info in waiting)
            if (!IsUnlimited(info.boosterType)) record.AddUnusedPrePlayBoosterCount(info.boosterType, info.count);
        LevelNotes.SaveUsedBoosterInfo(record);
    }
}
