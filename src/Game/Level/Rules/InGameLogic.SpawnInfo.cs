namespace Fernwick;

/// What may spawn in the running level, how often, and how much of it its goals still need.
public sealed partial class InGameLogic
{
    readonly List<SpawnInfo> _spawnInfoList = [], _initPieceSpawnInfoList = [];
    readonly List<SpawnInfo.Kind> _pieceKinds = [];
    readonly List<GroupSpawnInfo> _groupSpawnInfoList = [];
    readonly Dictionary<int, GroupSpawnInfo> _groupSpawnInfoDic = [];
    readonly List<PieceColorType> _availableColorTypeList = [];
    readonly HeldBy<SpawnLockID> _spawnLocks = new();
    IDisposable? _firstSpawnLock;
    int _fixSpawnID, _fixSpawnStage;
    bool _lockedCheckAfterCompleteGenerate;

    // Parts of 10,000.
    public int InitPieceConnectionPermyriad { get; set; }
    public int PowerUpLineDirBlockerTargetPermyriad { get; private set; }
    public int ConsecutivePieceSpawnProbability { get; private set; }
    public int ConsecutivePieceSpawnProbabilityToBoard { get; private set; }

    /// So many moves have weights of their own.
    public int EarlySpawnMoveCount { get; private set; }

    /// Letters that are still to come in this level.
    public int RemainAlphabetSpawnCount { get; private set; } = -1;

    public List<SpawnInfo> SpawnInfos => _spawnInfoList;

    public void ResetSpawn()
    {
        _initPieceSpawnInfoList.Clear();
        _spawnInfoList.Clear();
        _groupSpawnInfoDic.Clear();
        _groupSpawnInfoList.Clear();
        _spawnLocks.Clear();
        InitPieceConnectionPermyriad = PowerUpLineDirBlockerTargetPermyriad = 0;
        EarlySpawnMoveCount = -1;
        _lockedCheckAfterCompleteGenerate = false;
        ResetFixSpawn();
        _tryDifficultyData = null;
        _pieceInitRateData = null;
        _pieceEarlySpawnChanceData = null;
        _pieceSpawnChanceData = null;
        _board.ClearElements();
        _board.ClearCellBGs();
    }

    // ---- the start of a level

    public void InitSpawnInfo()
    {
        var rows = _igm.LevelData_Property.baseElementSpawnDataList ?? [];
        _availableColorTypeList.Clear();
        foreach (var row in rows)
            if (ElementIDs.IsPieceID(row.ID)) _availableColorTypeList.Add(ElementResManager.GetElementResource(row.ID)!.GetPieceColorType());
        InitDifficulty();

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
        var info = new SpawnInfo
        {
            ID = row.ID,
            stage = row.stage,
            isPiece = isPiece,
            initRate = isPiece && _pieceInitRateData is not null ? _pieceInitRateData.GetInitRateAt(pieceIndex) : row.chance,
            earlySpawnChance = isPiece && _pieceEarlySpawnChanceData is not null
                ? _pieceEarlySpawnChanceData.GetEarlySpawnChanceAt(pieceIndex) : row.chance,
            spawnChance = isPiece && _pieceSpawnChanceData is not null ? _pieceSpawnChanceData.GetSpawnChanceAt(pieceIndex) : row.chance,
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
            if (_igm.GoalManager.GetGoalInfo(goalID) is null) continue;
            info.possibleGoalIDListExceptAllInView.AddUnique(goalID);
            group.possibleGoalIDList.AddUnique(goalID);
        }
        group.guaranteedGoalIDListOrigin.AddRange(offspring.guaranteedGoals);
        foreach (var goalID in offspring.guaranteedGoals)
        {
            if (_igm.GoalManager.GetGoalInfo(goalID) is not { goalType: not GoalType.AllInView }) continue;
            info.guaranteedGoalIDListExceptAllInView.AddUnique(goalID);
            group.guaranteedGoalIDList.AddUnique(goalID);
        }
    }

    /// The colours change places between the entries.
    public void ShufflePieceSpawnInfoList()
    {
        _pieceKinds.Clear();
        foreach (var info in _spawnInfoList) if (info.isPiece) _pieceKinds.Add(info.Piece);
        foreach (var info in _spawnInfoList) if (info.isPiece) info.Piece = _pieceKinds.PopRandom();
    }

    // ---- what the goals still need

    public void UpdateRemainSpawnCount()
    {
        foreach (var group in _groupSpawnInfoList)
        {
            if (!group.leaderSpawnInfo.limitByGoal || group.guaranteedGoalIDList.Count == 0) continue;
            group.remainCount = -_board.GetGuaranteedElementCountForGoal(group.guaranteedGoalIDList);
            foreach (var goalID in group.guaranteedGoalIDList) group.remainCount += _igm.GoalManager.GetRemainGoal(goalID);
        }
    }

    /// Counts one new element against the groups that spawn for the same goal.
    public void DecreaseSpawnRemainCount(int goalID, int groupGoalID)
    {
        foreach (var group in _groupSpawnInfoList)
            if (group.leaderSpawnInfo.limitByGoal && IsForGoal(group.leaderSpawnInfo, goalID, groupGoalID)) group.remainCount--;
    }

    /// Elements without a group goal have nothing in common.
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
        var element = _board.SetBaseElement(elementID, coord, stage);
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
    public PieceColorType GetAvailableColorAt(int index) =>
        _availableColorTypeList.IsInvalidIndex(index, true) ? PieceColorType.None : _availableColorTypeList[index];

    // ---- who holds spawning back

    public bool IsEnabledSpawn() => !_spawnLocks.IsHeld;
    public IDisposable LockSpawn(SpawnLockID spawnLockID) => _spawnLocks.Take(spawnLockID);

    /// The board stays as it was drawn until the first move.
    void LockFirstSpawn()
    {
        UnlockFirstSpawn();
        _firstSpawnLock = LockSpawn(SpawnLockID.FirstLock);
    }

    void UnlockFirstSpawn() => _firstSpawnLock?.Dispose();

    /// Nothing but this element spawns, for players that look ahead.
    public void SetFixSpawn(int fixSpawnID, int fixSpawnStage) => (_fixSpawnID, _fixSpawnStage) = (fixSpawnID, fixSpawnStage);
    public void ResetFixSpawn() => SetFixSpawn(0, 0);
    public void SetLockedCheckAfterCompleteGenerate(bool locked) => _lockedCheckAfterCompleteGenerate = locked;
}
