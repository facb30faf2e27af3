namespace Fernwick;

/// <summary>Decides which elements can spawn in the running level, how often, and how many of them its goals still need.</summary>
public sealed partial class Spawner(InGameLogic logic) : ALevelRules(logic)
{
    readonly List<SpawnInfo> _spawnInfoList = [], _initPieceSpawnInfoList = [];
    readonly List<SpawnInfo.Kind> _pieceKinds = [];
    readonly List<GroupSpawnInfo> _groupSpawnInfoList = [];
    readonly Dictionary<int, GroupSpawnInfo> _groupSpawnInfoDic = [];
    readonly List<PieceColorType> _availableColorTypeList = [];
    IDisposable? _firstSpawnLock;
    int _fixSpawnID, _fixSpawnStage;

    /// <summary>Letters that are still to come in this level.</summary>
    public int RemainAlphabetSpawnCount { get; set; } = -1;

    public List<SpawnInfo> SpawnInfos => _spawnInfoList;

    public void ResetSpawn()
    {
        _initPieceSpawnInfoList.Clear();
        _spawnInfoList.Clear();
        _groupSpawnInfoDic.Clear();
        _groupSpawnInfoList.Clear();
        Board.ClearSpawnLocks();
        Goals.SetLockedCheckAfterCompleteGenerate(false);
        ResetFixSpawn();
        Logic.Difficulty.Reset();
        RemainAlphabetSpawnCount = -1;
        Board.ClearElements();
        Board.ClearCellBGs();
    }

    // ---- the start of a level

    public void InitSpawnInfo()
    {
        var rows = Manager.LevelData_Property.baseElementSpawnDataList ?? [];
        _availableColorTypeList.Clear();
        foreach (var row in rows)
            if (ElementIDs.IsPieceID(row.ID)) _availableColorTypeList.Add(ElementResManager.GetElementResource(row.ID)!.GetPieceColorType());
        Logic.Difficulty.InitDifficulty();

        var pieceIndex = -1;
        foreach (var row in rows)
        {
            if (ElementIDs.IsPieceID(row.ID)) pieceIndex++;
            AddSpawnInfo(row, pieceIndex);
        }
        ShufflePieceSpawnInfoList();
        foreach (var info in _spawnInfoList) if (info.isPiece) _initPieceSpawnInfoList.Add(info);
    }

    void AddSpawnInfo(InGameLevelSubData_Property.BaseElementSpawnData row, int pieceIndex)
    {
        var element = ElementResManager.GetElementResource(row.ID);
        var isPiece = ElementIDs.IsPieceID(row.ID);
        var difficulty = Logic.Difficulty;
        var info = new SpawnInfo
        {
            ID = row.ID,
            stage = row.stage,
            isPiece = isPiece,
            initRate = (isPiece ? difficulty.GetInitRateAt(pieceIndex) : null) ?? row.chance,
            earlySpawnChance = (isPiece ? difficulty.GetEarlySpawnChanceAt(pieceIndex) : null) ?? row.chance,
            spawnChance = (isPiece ? difficulty.GetSpawnChanceAt(pieceIndex) : null) ?? row.chance,
            interval = row.interval,
            minMaxOnScreenType = row.minMaxOnScreenType,
            minOnScreen = row.minOnScreen,
            maxOnScreen = Math.Max(row.minOnScreen, row.maxOnScreen),
            limitByGoal = row.limitByGoal,
            groupID = row.groupID,
            groupGoalID = element?.GroupGoalID ?? 0,
            offXList = row.offXList.Clone(),
        };
        _spawnInfoList.Add(info);

        var group = _groupSpawnInfoDic.GetValueOrDefault(row.groupID);
        if (group is null)
        {
            _groupSpawnInfoList.Add(group = new(info));
            if (row.groupID > 0) _groupSpawnInfoDic.Add(row.groupID, group);
        }
        group.spawnInfoList.Add(info);
        group.elementIDList.Add(row.ID);
        if (element is not null) AddGoals(info, group, element.offspringData);
    }

    void AddGoals(SpawnInfo info, GroupSpawnInfo group, AElement.OffspringData offspring)
    {
        foreach (var goalID in offspring.possibleGoals)
        {
            if (Goals.GetGoalInfo(goalID) is null) continue;
            info.possibleGoalIDListExceptAllInView.AddUnique(goalID);
            group.possibleGoalIDList.AddUnique(goalID);
        }
        group.guaranteedGoalIDListOrigin.AddRange(offspring.guaranteedGoals);
        foreach (var goalID in offspring.guaranteedGoals)
        {
            if (Goals.GetGoalInfo(goalID) is not { goalType: not GoalType.AllInView }) continue;
            info.guaranteedGoalIDListExceptAllInView.AddUnique(goalID);
            group.guaranteedGoalIDList.AddUnique(goalID);
        }
    }

    /// <summary>Exchanges the colours between the entries of pieces, so that each colour gets other weights.</summary>
    public void ShufflePieceSpawnInfoList()
    {
        _pieceKinds.Clear();
        foreach (var info in _spawnInfoList) if (info.isPiece) _pieceKinds.Add(info.Piece);
        foreach (var info in _spawnInfoList) if (info.isPiece) info.Piece = _pieceKinds.PopRandom();
    }

    // ---- limits by the goals

    public void UpdateRemainSpawnCount()
    {
        foreach (var group in _groupSpawnInfoList)
        {
            if (!group.leaderSpawnInfo.limitByGoal || group.guaranteedGoalIDList.Count == 0) continue;
            group.remainCount = -Board.GetGuaranteedElementCountForGoal(group.guaranteedGoalIDList);
            foreach (var goalID in group.guaranteedGoalIDList) group.remainCount += Goals.GetRemainGoal(goalID);
        }
    }

    /// <summary>Called when an element has spawned: the groups for the same goal may spawn one element less.</summary>
    public void DecreaseSpawnRemainCount(int goalID, int groupGoalID)
    {
        foreach (var group in _groupSpawnInfoList)
            if (group.leaderSpawnInfo.limitByGoal && IsForGoal(group.leaderSpawnInfo, goalID, groupGoalID)) group.remainCount--;
    }

    /// <summary>Returns true if the entry spawns elements for this goal. `groupGoalID`: 0 for elements without a group.</summary>
    static bool IsForGoal(SpawnInfo leader, int goalID, int groupGoalID)
    {
        if (leader.ID == goalID || leader.guaranteedGoalIDListExceptAllInView.Contains(goalID)) return true;
        if (groupGoalID == 0) return false;
        if (leader.groupGoalID == groupGoalID) return true;
        foreach (var id in leader.guaranteedGoalIDListExceptAllInView)
            if (ElementResManager.GetElementResource(id)?.GroupGoalID == groupGoalID) return true;
        return false;
    }

    // ---- single elements

    public ABaseElement? SpawnBaseElement(int elementID, Coord coord, int stage, bool checkRemainCount)
    {
        var element = Board.SetBaseElement(elementID, coord, stage);
        if (checkRemainCount && element is not null) DecreaseSpawnRemainCount(element.ID, element.GroupGoalID);
        return element;
    }

    public SpawnInfo? GetSpawnInfo(int elementID)
    {
        foreach (var info in _spawnInfoList) if (info.ID == elementID) return info;
        return null;
    }

    public GroupSpawnInfo? GetGroupSpawnInfo(int spawnID, int groupSpawnID)
    {
        if (groupSpawnID != 0 && _groupSpawnInfoDic.TryGetValue(groupSpawnID, out var group)) return group;
        foreach (var other in _groupSpawnInfoList)
            foreach (var info in other.spawnInfoList) if (info.ID == spawnID) return other;
        return null;
    }

    // ---- the colours of the level

    public bool IsAvailableColorType(PieceColorType colorType) => _availableColorTypeList.Contains(colorType);
    public int GetAvailableColorCount() => _availableColorTypeList.Count;
    public PieceColorType GetRandomAvailableColor() => _availableColorTypeList.GetRandom();
    public PieceColorType GetAvailableColorAt(int index) =>
        _availableColorTypeList.IsInvalidIndex(index, true) ? PieceColorType.None : _availableColorTypeList[index];

    // ---- blocking new elements

    /// <summary>Lets no new elements appear before the first move, so that the board stays as it was designed.</summary>
    public void LockFirstSpawn()
    {
        UnlockFirstSpawn();
        _firstSpawnLock = Board.LockSpawn(SpawnLockID.FirstLock);
    }

    public void UnlockFirstSpawn() => _firstSpawnLock?.Dispose();

    /// <summary>Lets only this element spawn. Used by automatic players that look ahead.</summary>
    public void SetFixSpawn(int fixSpawnID, int fixSpawnStage) => (_fixSpawnID, _fixSpawnStage) = (fixSpawnID, fixSpawnStage);
    public void ResetFixSpawn() => SetFixSpawn(0, 0);

    // ---- pieces of any colour

    /// <summary>Fills these cells with pieces, as many of each colour as its rate says. Empties the list.</summary>
    public void InitBoard_RandomPiece(List<Coord> randomPieceCoordList)
    {
        var counts = GetPieceCounts(_initPieceSpawnInfoList, randomPieceCoordList.Count);
        for (var i = 0; i < counts.Length; i++)
        {
            var info = _initPieceSpawnInfoList[i];
            for (var n = 0; n < counts[i] && randomPieceCoordList.Count > 0; n++)
                SpawnBaseElement(info.ID, randomPieceCoordList.PopRandom(), info.stage, false);
        }
    }

    /// <summary>Divides the cells among the entries by their rates. Each entry gets at least one, as long as there are cells.</summary>
    internal static int[] GetPieceCounts(List<SpawnInfo> infos, int cellCount)
    {
        var counts = new int[infos.Count];
        var sum = 0;
        foreach (var info in infos) sum += info.initRate;
        var unit = (float)sum / cellCount;
        for (var i = 0; i < counts.Length; i++)
        {
            var count = infos[i].initRate / unit;
            counts[i] = float.IsFinite(count) ? Math.Max(1, (int)count) : 1;
        }

        for (var pass = 0; pass < 100; pass++)
        {
            var excess = -cellCount;
            foreach (var count in counts) excess += count;
            if (excess == 0) break;
            var step = Math.Sign(excess);
            for (var i = 0; i < counts.Length && excess != 0; i++)
            {
                if (step > 0 && counts[i] == 1) continue;
                counts[i] -= step;
                excess -= step;
            }
        }
        return counts;
    }

    /// <summary>Returns a random piece of the level. The rates are those of the first board.</summary>
    public int GetRandomInitPieceID()
    {
        var total = 0;
        foreach (var info in _initPieceSpawnInfoList) total += info.initRate;
        var random = World.Random.Range(0, total);
        foreach (var info in _initPieceSpawnInfoList)
        {
            if (random < info.initRate) return info.ID;
            random -= info.initRate;
        }
        Log.Error("Level", $"Invalid random chance. TotalChance : {total}, RandomValue : {random}");
        return _spawnInfoList.GetRandom().ID;
    }

    // ---- snapshots

    public void Fill(SS_Logic snapshot)
    {
        snapshot.spawnPieceIDList = [.. _spawnInfoList.Where(static info => info.isPiece).Select(static info => info.SoftClone())];
        snapshot.lockedFirstSpawn = Board.IsSpawnLockedBy(SpawnLockID.FirstLock);
        snapshot.remainAlphabetSpawnCount = RemainAlphabetSpawnCount;
        snapshot.groupSpawnRemainCountList = _groupSpawnInfoList.ConvertAll(static group => group.remainCount);
    }

    public void SetInfo(SS_Logic snapshot)
    {
        // Copy single values: the pieces swap their colours later, and the snapshot must not change.
        var index = 0;
        foreach (var info in _spawnInfoList)
        {
            if (!info.isPiece || index >= snapshot.spawnPieceIDList.Count) continue;
            var old = snapshot.spawnPieceIDList[index++];
            (info.Piece, info.earlySpawnChance, info.spawnChance) = (old.Piece, old.earlySpawnChance, old.spawnChance);
        }
        UnlockFirstSpawn();
        if (snapshot.lockedFirstSpawn) LockFirstSpawn();
        RemainAlphabetSpawnCount = snapshot.remainAlphabetSpawnCount;
        for (var i = 0; i < Math.Min(_groupSpawnInfoList.Count, snapshot.groupSpawnRemainCountList.Count); i++)
            _groupSpawnInfoList[i].remainCount = snapshot.groupSpawnRemainCountList[i];
    }
}
