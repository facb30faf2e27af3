namespace Fernwick;

/// <summary>Places the power-ups that the player takes along, and those of a winning streak.
/// If there is no room, they wait for a later move.</summary>
public sealed class PrePlayBoosters(InGameLogic logic) : ALevelRules(logic)
{
    /// <summary>Speed of the clock once the player has touched the screen.</summary>
    const float HurrySpeed = 3;

    const int LastLevelOfNewcomers = 40;

    const string DimmerAfterTouch = "InGameLogic.ProcessPrePlayBoosterAfterTouch";

    readonly float _prePlayBoosterTerm = 0.3f, _winStreakObjectDelay = 1, _winStreakPrePlayBoosterDelay = 0.4f, _winStreakPrePlayBoosterTerm = 0.3f,
        _delayAfterPlacePrePlayBooster = 0.3f;

    List<PrePlayBoosterInfo> _remainPrePlayBoosterInfoList = [], _remainWinStreakPrePlayBoosterInfoList = [];

    /// <summary>The player's own power-ups that are being placed.</summary>
    List<PrePlayBoosterInfo> _ownBeingPlaced = [];
    bool _hasRemainPrePlayBooster;
    int _winStreakPrePlayBoosterRunningIndex = -1;

    /// <summary>Shows the winning streak. Gets the ID of the streak, how often the streak was shown in this level before,
    /// and whether all its power-ups find a place.</summary>
    public Func<int, int, bool, IEnumerator<Wait>>? ShowPrePlayBoosterWinStreakObject { get; set; }

    /// <summary>Shows the power-ups that the player takes along.</summary>
    public Action<IReadOnlyList<PrePlayBoosterType>>? ShowPrePlayBoosters { get; set; }

    /// <summary>Show the flight of a power-up to its cell. The power-up is placed when the routine has ended.</summary>
    public Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? FlyPrePlayBooster { get; set; }
    public Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? FlyWinStreakBooster { get; set; }

    public void ResetPrePlayBooster()
    {
        (_hasRemainPrePlayBooster, _winStreakPrePlayBoosterRunningIndex) = (false, -1);
        _remainPrePlayBoosterInfoList = [];
        _remainWinStreakPrePlayBoosterInfoList = [];
        _ownBeingPlaced = [];
    }

    /// <summary>Called at the start of a level and after a continue.
    /// Places the power-ups, or keeps them for a later move if the level says so.</summary>
    public IEnumerator<Wait> ProcessPrePlayBooster(PrePlayBoosterInfo[]? prePlayBoosterInfos, int winStreakDataID,
        PrePlayBoosterInfo[]? winStreakPrePlayBoosterInfos)
    {
        var fromStreak = new List<PrePlayBoosterInfo>();
        if (winStreakDataID != 0)
        {
            if (DataManager.I.GetWinStreakData(winStreakDataID) is not { } row)
                Log.Error("Level", $"Not found WinStreakData. ID : {winStreakDataID}");
            else for (var i = 0; i < row.rewardPrePlayBoosterTypes.Length; i++)
                fromStreak.Add(new() { boosterType = row.rewardPrePlayBoosterTypes[i], count = row.rewardPrePlayBoosterCounts[i] });
        }
        fromStreak.AddRange(winStreakPrePlayBoosterInfos ?? []);
        var own = new List<PrePlayBoosterInfo>(prePlayBoosterInfos ?? []);
        RemoveReturned();
        if (own.Count > 0) RecordUnusedPrePlayBoosters(Manager.StartInfo, [.. _remainPrePlayBoosterInfoList, .. own]);
        if (Logic.Difficulty.SequenceData?.prePlayBoosterMoveCount > 0)
        {
            _remainPrePlayBoosterInfoList.AddRange(own);
            _remainWinStreakPrePlayBoosterInfoList.AddRange(fromStreak);
            _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
            yield break;
        }
        yield return Wait.For(PlayPrePlayBoosters(own, fromStreak));
    }

    bool HasRemainPrePlayBooster() => _remainPrePlayBoosterInfoList.Count > 0 || _remainWinStreakPrePlayBoosterInfoList.Count > 0;

    IEnumerator<Wait> PlayPrePlayBoosters(List<PrePlayBoosterInfo> own, List<PrePlayBoosterInfo> fromStreak)
    {
        using (Board.Lock(InGameLogicLockType.PrePlayBooster))
        {
            StartRoutine(ProcessHurry());
            yield return Wait.For(PlacePrePlayBoosters(own, fromStreak));
            if (Logic.HasPlacedPrePlayBooster) yield return Logic.Pause(_delayAfterPlacePrePlayBooster);
        }
        Logic.PieceForms.UpdatePieceForm();
    }

    /// <summary>Speeds up the clock if the player touches the screen while the power-ups are being placed.</summary>
    IEnumerator<Wait> ProcessHurry()
    {
        try
        {
            while (Board.ContainsLock(InGameLogicLockType.PrePlayBooster))
            {
                if (World.Input.WentDown && World.Clock.Scale == 1) World.Clock.Scale = HurrySpeed;
                yield return Wait.NextFrame;
            }
        }
        finally
        {
            if (World.Clock.Scale == HurrySpeed) World.Clock.Scale = 1;
        }
    }

    /// <summary>Called after a move or a booster: power-ups that still wait may find a place now.</summary>
    public void ContinueAfterTouch()
    {
        if (_hasRemainPrePlayBooster) StartRoutine(ProcessPrePlayBoosterAfterTouch());
    }

    /// <summary>Places the waiting power-ups as soon as the board is at rest.</summary>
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

        RemoveReturned();
        using var touches = Manager.HoldTouches(DimmerAfterTouch);
        var (own, fromStreak) = (_remainPrePlayBoosterInfoList, _remainWinStreakPrePlayBoosterInfoList);
        _remainPrePlayBoosterInfoList = [];
        _remainWinStreakPrePlayBoosterInfoList = [];
        yield return Wait.For(PlayPrePlayBoosters(own, fromStreak));
    }

    // ---- placing

    IEnumerator<Wait> PlacePrePlayBoosters(List<PrePlayBoosterInfo> own, List<PrePlayBoosterInfo> fromStreak)
    {
        _ownBeingPlaced = own;
        var places = FindPlacesForPrePlayBoosters();
        var waiting = SortByTurns(own);
        if (waiting.Count > 0 && places.Count > 0 && !Logic.IsFastMode()) ShowPrePlayBoosters?.Invoke(waiting);
        yield return Wait.For(PlaceAll(waiting, places, _prePlayBoosterTerm, FlyPrePlayBooster, ShouldLieTogether(waiting)));
        _ownBeingPlaced = [];
        foreach (var type in waiting) _remainPrePlayBoosterInfoList.Add(new() { boosterType = type, count = 1 });
        if (own.Count > 0) RecordUnusedPrePlayBoosters(Manager.StartInfo, _remainPrePlayBoosterInfoList);

        waiting = SortByTurns(fromStreak);
        if (waiting.Count > 0 && places.Count > 0)
        {
            yield return Logic.Pause(own.Count == 0 ? 0 : _winStreakObjectDelay);
            _winStreakPrePlayBoosterRunningIndex++;
            if (!Logic.IsFastMode() && ShowPrePlayBoosterWinStreakObject is not null)
                StartRoutine(ShowPrePlayBoosterWinStreakObject(Manager.StartInfo.winStreakDataID, _winStreakPrePlayBoosterRunningIndex,
                    places.Count >= waiting.Count));
            yield return Logic.Pause(_winStreakPrePlayBoosterDelay);
            yield return Wait.For(PlaceAll(waiting, places, _winStreakPrePlayBoosterTerm, FlyWinStreakBooster, areTogether: false));
        }
        foreach (var type in waiting) _remainWinStreakPrePlayBoosterInfoList.Add(new() { boosterType = type, count = 1 });
        _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
        Logic.PieceForms.UpdatePieceForm();
    }

    /// <summary>Returns true if the player's power-ups are placed together, so that new players see what they can do. Returns false in later or hard
    /// levels, and for unlimited power-ups: there the first tap would make the level too easy.</summary>
    bool ShouldLieTogether(List<PrePlayBoosterType> own) => own.Count > 1
        && Manager.StartInfo is { levelCategoryID: LevelCategory.Main, releaseLevel: <= LastLevelOfNewcomers }
        && Logic.Difficulty.SequenceData is not { displayDifficultyType: > DisplayDifficultyType.Normal }
        && !own.Exists(type => IsUnlimited(Manager.StartInfo, type));

    /// <summary>Returns the order in which power-ups are placed: one of each type in turn, the strongest first.</summary>
    static List<PrePlayBoosterType> SortByTurns(List<PrePlayBoosterInfo> infos)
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

    /// <summary>Returns all possible cells with their priorities in the level data. Lower numbers are used first.</summary>
    List<(int priority, Coord coord)> FindPlacesForPrePlayBoosters()
    {
        var places = new List<(int, Coord)>();
        foreach (var coord in Logic.Boosters.FindUsablePieces()) places.Add((Manager.LevelData_Board.GetPrePlayBoosterPriority(coord), coord));
        return places;
    }

    /// <summary>Places power-ups one after another, as long as there is room. The others stay in `waiting`. `areTogether`: true to place the first
    /// three together.</summary>
    IEnumerator<Wait> PlaceAll(List<PrePlayBoosterType> waiting, List<(int priority, Coord coord)> places, float term,
        Func<PrePlayBoosterType, Coord, IEnumerator<Wait>>? fly, bool areTogether)
    {
        var flights = new List<Routine>();
        var taken = Board.CellsInView.Select(static cell => cell.Coord).Where(Logic.PowerUps.IsPowerUpInView).ToList();
        while (waiting.Count > 0 && places.Count > 0)
        {
            yield return Logic.Pause(term);
            var type = waiting.PopAt(0);
            var (id, coord) = TakePlace(type, places, taken, areTogether ? flights.Count + 1 : 0);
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

    /// <summary>Chooses the exact power-up and its cell. Prefers cells without a cover, not beside other power-ups, and outside of groups that would
    /// make a power-up. `placeInGroup`: 1 to 3 for power-ups that are placed together. The second one goes beside the first. The third one goes
    /// diagonally to one of them, so that their combination hits it, but doesn't include it.</summary>
    (int PowerUpID, Coord Coord) TakePlace(PrePlayBoosterType type, List<(int priority, Coord coord)> places, List<Coord> taken, int placeInGroup)
    {
        var color = type == PrePlayBoosterType.Color ? Logic.Spawner.GetRandomAvailableColor() : PieceColorType.None;
        var id = type switch
        {
            PrePlayBoosterType.Line => ElementIDs.GetPowerUpID_Line(Logic.PowerUps.FlipLineDir()),
            PrePlayBoosterType.Area => ElementIDs.PowerUpArea,
            _ => ElementIDs.GetPowerUpID_Color(color),
        };
        var first = places.Min(static place => place.priority);
        var candidates = places.FindAll(place => place.priority == first);
        var wanted = candidates;
        var partner = placeInGroup == 2 ? taken[^1] : Coord.none;
        if (placeInGroup == 2) Prefer(coord => coord.IsSide(partner) && IsOpen(coord) && IsApart(coord));
        if (placeInGroup == 3) Prefer(coord => taken[^2..].Exists(coord.IsCorner) && IsOpen(coord) && IsApart(coord));
        if (color != PieceColorType.None) Prefer(coord => Board.GetBaseElement(coord)?.GetPieceColorType() == color);
        Prefer(IsOpen);
        Prefer(IsApart);
        if (placeInGroup == 1) Prefer(coord => wanted.Exists(place => place.coord.IsSide(coord) && IsOpen(place.coord) && IsApart(place.coord)));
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

    /// <summary>Removes waiting power-ups that the player has got back:
    /// buying boosters in a level returns all power-ups that are not placed yet.</summary>
    void RemoveReturned()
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

    /// <summary>Notes the waiting power-ups, which the player gets back if the game ends before they are placed.
    /// Unlimited ones were never paid for.</summary>
    static void RecordUnusedPrePlayBoosters(InGameStartInfo level, IEnumerable<PrePlayBoosterInfo> waiting)
    {
        if (!level.saveResult) return;
        var record = LevelNotes.LoadUsedBoosterInfo();
        record.unusedPrePlayBoosterInfoList = [];
        foreach (var info in waiting)
            if (!IsUnlimited(level, info.boosterType)) record.AddUnusedPrePlayBoosterCount(info.boosterType, info.count);
        LevelNotes.SaveUsedBoosterInfo(record);
    }

    /// <summary>Notes all power-ups that the player has taken along, even those on the board:
    /// the player gets them back, because the level was not played.</summary>
    public static void GiveAllBack(InGameStartInfo level) => RecordUnusedPrePlayBoosters(level, level.prePlayBoosterInfos ?? []);

    // ---- snapshots

    public void Fill(SS_Logic snapshot)
    {
        snapshot.remainPrePlayBoosterInfoList = [.. _remainPrePlayBoosterInfoList.Concat(_ownBeingPlaced).Select(static info => info.Clone())];
        snapshot.remainWinStreakPrePlayBoosterInfoList = _remainWinStreakPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
    }

    public void SetInfo(SS_Logic snapshot)
    {
        _remainPrePlayBoosterInfoList = snapshot.remainPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
        _remainWinStreakPrePlayBoosterInfoList = snapshot.remainWinStreakPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
        _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
    }
}
