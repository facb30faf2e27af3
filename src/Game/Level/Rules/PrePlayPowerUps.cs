namespace Fernwick;

/// Power-ups that the player brings along, and those that a row of wins gives. What finds no place waits for a later move.
public sealed class PrePlayPowerUps(InGameLogic logic) : ALevelRules(logic)
{
    /// So much faster they come then.
    const float Haste = 3;

    const int LastLevelOfBangs = 40;

    const string DimmerAfterTouch = "InGameLogic.ProcessPrePlayBoosterAfterTouch";

    readonly float _prePlayBoosterTerm = 0.3f, _winStreakObjectDelay = 1, _winStreakPrePlayBoosterDelay = 0.4f, _winStreakPrePlayBoosterTerm = 0.3f,
        _delayAfterPlacePrePlayBooster = 0.3f;

    List<PrePlayBoosterInfo> _remainPrePlayBoosterInfoList = [], _remainWinStreakPrePlayBoosterInfoList = [];

    /// The player's own that are on their way to the board.
    List<PrePlayBoosterInfo> _coming = [];
    bool _hasRemainPrePlayBooster;
    int _winStreakPrePlayBoosterRunningIndex = -1;

    /// Shows the row of wins: its ID, how often it was shown before, and whether all of its power-ups find a place.
    public Func<int, int, bool, IEnumerator<Wait>>? ShowPrePlayBoosterWinStreakObject { get; set; }

    /// Shows what the player has brought along.
    public Action<IReadOnlyList<PrePlayBoosterType>>? ShowPrePlayBoosters { get; set; }

    /// Show how one of them flies to its cell; there it lies when that has ended.
    public Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? FlyPrePlayBooster { get; set; }
    public Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? FlyWinStreakBooster { get; set; }

    public void ResetPrePlayBooster()
    {
        (_hasRemainPrePlayBooster, _winStreakPrePlayBoosterRunningIndex) = (false, -1);
        _remainPrePlayBoosterInfoList = [];
        _remainWinStreakPrePlayBoosterInfoList = [];
        _coming = [];
    }

    /// Before the first tap, unless the level wants them later.
    public IEnumerator<Wait> ProcessPrePlayBooster(PrePlayBoosterInfo[]? prePlayBoosterInfos, int winStreakDataID,
        PrePlayBoosterInfo[]? winStreakPrePlayBoosterInfos)
    {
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
        if (own.Count > 0) RecordUnusedPrePlayBoosters(Manager.StartInfo, [.. _remainPrePlayBoosterInfoList, .. own]);
        if (Logic.Difficulty.SequenceData?.prePlayBoosterMoveCount > 0)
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
        using (Board.Lock(InGameLogicLockType.PrePlayBooster))
        {
            StartRoutine(ProcessHurry());
            yield return Wait.For(PlacePrePlayBoosters(own, ofWins));
            if (Logic.HasPlacedPrePlayBooster) yield return Logic.Pause(_delayAfterPlacePrePlayBooster);
        }
        Logic.PieceForms.UpdatePieceForm();
    }

    /// Who touches the screen meanwhile wants to begin.
    IEnumerator<Wait> ProcessHurry()
    {
        try
        {
            while (Board.ContainsLock(InGameLogicLockType.PrePlayBooster))
            {
                if (World.Input.WentDown && World.Clock.Scale == 1) World.Clock.Scale = Haste;
                yield return Wait.NextFrame;
            }
        }
        finally
        {
            if (World.Clock.Scale == Haste) World.Clock.Scale = 1;
        }
    }

    /// A move was made: what still waits may find its place now.
    public void ContinueAfterTouch()
    {
        if (_hasRemainPrePlayBooster) StartRoutine(ProcessPrePlayBoosterAfterTouch());
    }

    /// As soon as the board rests after a move.
    IEnumerator<Wait> ProcessPrePlayBoosterAfterTouch()
    {
        if (Goals.ElapsedMoveCount < Logic.Difficulty.SequenceData?.prePlayBoosterMoveCount || Board.ContainsLock(InGameLogicLockType.PrePlayBooster)
            || Board.ContainsLock(InGameLogicLockType.WaitingPrePlayBooster)) yield break;
        using (Board.Lock(InGameLogicLockType.WaitingPrePlayBooster))
        {
            while (Logic.IsStrictPlaying
                || Board.ContainsLock(static type => type is InGameLogicLockType.WaitingSkill or InGameLogicLockType.SkillGauge))
                yield return Wait.NextFrame;
        }
        if (Manager.State != InGameState.Play) yield break;

        DropWhatWasGivenBack();
        using var touches = Manager.HoldTouches(DimmerAfterTouch);
        var (own, ofWins) = (_remainPrePlayBoosterInfoList, _remainWinStreakPrePlayBoosterInfoList);
        _remainPrePlayBoosterInfoList = [];
        _remainWinStreakPrePlayBoosterInfoList = [];
        yield return Wait.For(PlayPrePlayBoosters(own, ofWins));
    }

    // ---- placing

    IEnumerator<Wait> PlacePrePlayBoosters(List<PrePlayBoosterInfo> own, List<PrePlayBoosterInfo> ofWins)
    {
        _coming = own;
        var places = FindPlacesForPrePlayBoosters();
        var waiting = TakeTurns(own);
        if (waiting.Count > 0 && places.Count > 0 && !Logic.IsFastMode()) ShowPrePlayBoosters?.Invoke(waiting);
        yield return Wait.For(PlaceAll(waiting, places, _prePlayBoosterTerm, FlyPrePlayBooster, LieTogether(waiting)));
        _coming = [];
        foreach (var type in waiting) _remainPrePlayBoosterInfoList.Add(new() { boosterType = type, count = 1 });
        if (own.Count > 0) RecordUnusedPrePlayBoosters(Manager.StartInfo, _remainPrePlayBoosterInfoList);

        waiting = TakeTurns(ofWins);
        if (waiting.Count > 0 && places.Count > 0)
        {
            yield return Logic.Pause(own.Count == 0 ? 0 : _winStreakObjectDelay);
            _winStreakPrePlayBoosterRunningIndex++;
            if (!Logic.IsFastMode() && ShowPrePlayBoosterWinStreakObject is not null)
                StartRoutine(ShowPrePlayBoosterWinStreakObject(Manager.StartInfo.winStreakDataID, _winStreakPrePlayBoosterRunningIndex,
                    places.Count >= waiting.Count));
            yield return Logic.Pause(_winStreakPrePlayBoosterDelay);
            yield return Wait.For(PlaceAll(waiting, places, _winStreakPrePlayBoosterTerm, FlyWinStreakBooster, isBang: false));
        }
        foreach (var type in waiting) _remainWinStreakPrePlayBoosterInfoList.Add(new() { boosterType = type, count = 1 });
        _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
        Logic.PieceForms.UpdatePieceForm();
    }

    /// Who is new on the road sees what they do together. Later, where a level is hard, and as long as they cost nothing, a pair would win with
    /// its first tap what should be a fight: to bring them together is up to the player.
    bool LieTogether(List<PrePlayBoosterType> own) => own.Count > 1
        && Manager.StartInfo is { levelCategoryID: LevelCategory.MAIN, releaseLevel: <= LastLevelOfBangs }
        && Logic.Difficulty.SequenceData is not { displayDifficultyType: > DisplayDifficultyType.Normal }
        && !own.Exists(type => IsUnlimited(Manager.StartInfo, type));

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
        foreach (var coord in Logic.Boosters.FindUsablePieces()) places.Add((Manager.LevelData_Board.GetPrePlayBoosterPriority(coord), coord));
        return places;
    }

    /// One after the other, as long as there is room. What finds none stays in the list. The first three may lie together, as one bang.
    IEnumerator<Wait> PlaceAll(List<PrePlayBoosterType> waiting, List<(int priority, Coord coord)> places, float term,
        Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? fly, bool isBang)
    {
        var flights = new List<Routine>();
        var taken = Board.CellsInView.Select(static cell => cell.Coord).Where(Logic.PowerUps.IsPowerUpInView).ToList();
        while (waiting.Count > 0 && places.Count > 0)
        {
            yield return Logic.Pause(term);
            var type = waiting.PopAt(0);
            var (id, coord) = TakePlace(type, places, taken, isBang ? flights.Count + 1 : 0);
            taken.Add(coord);
            flights.Add(StartRoutine(PlacePrePlayBooster(type, id, coord, Logic.IsFastMode() ? null : fly)));
        }
        while (flights.Exists(static flight => flight.IsRunning)) yield return Wait.NextFrame;
    }

    IEnumerator<Wait> PlacePrePlayBooster(PrePlayBoosterType type, int id, Coord coord, Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? fly)
    {
        if (fly is not null) yield return Wait.For(fly(type, coord));
        Logic.Boosters.PutPowerUp(id, coord);
        Logic.HasPlacedPrePlayBooster = true;
    }

    /// Which power-up it will be, and where: if possible in no net, beside no other, as all that touch go off as one, and in no group that would make
    /// one itself. In a bang, the first needs room for the second, which lies beside it. A third one would be swallowed by what they become: it lies
    /// at a corner, and is set off by them.
    (int PowerUpID, Coord Coord) TakePlace(PrePlayBoosterType type, List<(int priority, Coord coord)> places, List<Coord> taken, int placeInBang)
    {
        var color = type == PrePlayBoosterType.Color ? Logic.Spawner.GetRandomAvailableColor() : PieceColorType.None;
        var id = type switch
        {
            PrePlayBoosterType.Line => ElementIDs.GetPowerUpID_Line(Logic.PowerUps.FlipLineDir()),
            PrePlayBoosterType.Area => ElementIDs.BE_ID_POWERUP_AREA,
            _ => ElementIDs.GetPowerUpID_Color(color),
        };
        var first = places.Min(static place => place.priority);
        var candidates = places.FindAll(place => place.priority == first);
        var wanted = candidates;
        var partner = placeInBang == 2 ? taken[^1] : Coord.none;
        if (placeInBang == 2) Prefer(coord => coord.IsSide(partner) && IsOpen(coord) && IsApart(coord));
        if (placeInBang == 3) Prefer(coord => taken[^2..].Exists(coord.IsCorner) && IsOpen(coord) && IsApart(coord));
        if (color != PieceColorType.None) Prefer(coord => Board.GetBaseElement(coord)?.GetPieceColorType() == color);
        Prefer(IsOpen);
        Prefer(IsApart);
        if (placeInBang == 1) Prefer(coord => wanted.Exists(place => place.coord.IsSide(coord) && IsOpen(place.coord) && IsApart(place.coord)));
        Prefer(IsPlain);
        var chosen = candidates.GetRandom();
        places.Remove(chosen);
        return (id, chosen.coord);

        bool IsOpen(Coord coord) => Board.GetCoverElement(coord) is null;
        bool IsApart(Coord coord) => !taken.Exists(other => other != partner && coord.IsSide(other));

        bool IsPlain(Coord coord)
        {
            List<Coord> group = [];
            Logic.PieceForms.RecurGetConnectedPiece(Board.GetBaseElement(coord)!.GetPieceColorType(), coord, group);
            return Logic.PowerUps.GetFormOf(group.Count) == 1;
        }

        void Prefer(Predicate<Coord> isBetter)
        {
            if (candidates.FindAll(place => isBetter(place.coord)) is { Count: > 0 } better) candidates = better;
        }
    }

    /// Whoever buys something during the level is settled with then: what waited for a place is the player's again.
    void DropWhatWasGivenBack()
    {
        if (!Manager.StartInfo.saveResult) return;
        var record = LevelNotes.LoadUsedBoosterInfo();
        foreach (var kind in _remainPrePlayBoosterInfoList.GroupBy(static info => info.boosterType).ToArray())
        {
            if (IsUnlimited(Manager.StartInfo, kind.Key)) continue;
            for (var given = kind.Sum(static info => info.count) - record.GetUnusedPrePlayBoosterCount(kind.Key); given > 0;)
            {
                var info = _remainPrePlayBoosterInfoList.FindLast(info => info.boosterType == kind.Key)!;
                var taken = Math.Min(given, info.count);
                given -= taken;
                if ((info.count -= taken) == 0) _remainPrePlayBoosterInfoList.Remove(info);
            }
        }
    }

    static bool IsUnlimited(InGameStartInfo level, PrePlayBoosterType type) =>
        level.activatedTimeBasedTypes?.Contains(type.ToTimeBasedType()) is true;

    /// What still waits is given back if the game ends before it is placed. What an unlimited item gave was never paid for.
    static void RecordUnusedPrePlayBoosters(InGameStartInfo level, IEnumerable<PrePlayBoosterInfo> waiting)
    {
        if (!level.saveResult) return;
        var record = LevelNotes.LoadUsedBoosterInfo();
        record.unusedPrePlayBoosterInfoList = [];
        foreach (var info in waiting)
            if (!IsUnlimited(level, info.boosterType)) record.AddUnusedPrePlayBoosterCount(info.boosterType, info.count);
        LevelNotes.SaveUsedBoosterInfo(record);
    }

    /// Also those that lie on the board: nobody plays it to its end.
    public static void GiveAllBack(InGameStartInfo level) => RecordUnusedPrePlayBoosters(level, level.prePlayBoosterInfos ?? []);

    // ---- snapshots

    public void Fill(SS_Logic snapshot)
    {
        snapshot.remainPrePlayBoosterInfoList = [.. _remainPrePlayBoosterInfoList.Concat(_coming).Select(static info => info.Clone())];
        snapshot.remainWinStreakPrePlayBoosterInfoList = _remainWinStreakPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
    }

    public void SetInfo(SS_Logic snapshot)
    {
        _remainPrePlayBoosterInfoList = snapshot.remainPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
        _remainWinStreakPrePlayBoosterInfoList = snapshot.remainWinStreakPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
        _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
    }
}
