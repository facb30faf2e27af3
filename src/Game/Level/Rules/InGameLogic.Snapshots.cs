namespace Fernwick;

/// In development, each move can be taken back: the whole level is recorded whenever it rests.
public sealed partial class InGameLogic
{
    const int SNAPSHOT_MAX = 100;

    readonly List<InGameSnapshot> _snapshotList = [];

    /// What the board shows now.
    public int LastSnapshotIndex { get; private set; } = -1;
    public int? LastSnapshotMoveCount => LastSnapshotIndex < 0 ? null : _snapshotList[LastSnapshotIndex].goal.moveCount;
    public int GetRedoCount() => _snapshotList.Count - 1 - LastSnapshotIndex;

    void ResetSnapshots()
    {
        _snapshotList.Clear();
        LastSnapshotIndex = -1;
    }

    void CaptureSnapshotDuringPlay()
    {
        if (_needCaptureSnapshot) CaptureSnapshot();
    }

    public void CaptureSnapshot()
    {
        if (ImpatientInput || GameBuild.IsRelease() || _igm.StartInfo.autoPlayMode || _igm.SkillManager.IsPlaying()) return;
        _needCaptureSnapshot = false;
        Log.Info("Level", $"BS : {Goals.RemainBlockerScore}, Adjusted BS : {Goals.RemainBlockerScorePowerUpAdjusted}");
        AddSnapshot(GetSnapshot());
    }

    /// A new move after a step back drops the moves that were taken back.
    void AddSnapshot(InGameSnapshot snapshot)
    {
        _snapshotList.RemoveRange(LastSnapshotIndex + 1, GetRedoCount());
        _snapshotList.Add(snapshot);
        if (_snapshotList.Count > SNAPSHOT_MAX) _snapshotList.RemoveAt(0);
        LastSnapshotIndex = _snapshotList.Count - 1;
    }

    public bool IsValidUndo() => !ImpatientInput && LastSnapshotIndex >= 1;
    public bool IsValidRedo() => GetRedoCount() > 0;

    public void Undo()
    {
        if (IsValidUndo()) SetInfo(_snapshotList[--LastSnapshotIndex]);
    }

    public void Redo()
    {
        if (IsValidRedo()) SetInfo(_snapshotList[++LastSnapshotIndex]);
    }

    // ---- recording

    public InGameSnapshot GetSnapshot()
    {
        var snapshot = new InGameSnapshot
        {
            boosterManager = _igm.BoosterManager.GetSnapshot(), goal = Goals.GetSnapshot(), board = _board.GetSnapshot(), logic = GetLogicSnapshot(),
            skill = _igm.SkillManager.GetSnapshot(),
        };
        foreach (var cell in _board.CellsInView)
        {
            // Large ones lie in several cells.
            if (cell.BaseElement is { } element && !snapshot.baseElementList.Exists(other => other.UID == element.UID))
                snapshot.baseElementList.Add(element.GetSnapshot());
            if (cell.CoverElement is { } cover && !snapshot.coverElementList.Exists(other => other.UID == cover.UID))
                snapshot.coverElementList.Add(cover.GetSnapshot());
        }
        return snapshot;
    }

    SS_Logic GetLogicSnapshot() => new()
    {
        moveUID = MoveUID,
        spawnPieceIDList = [.. _spawnInfoList.Where(static info => info.isPiece).Select(static info => info.SoftClone())],
        lockedFirstSpawn = _spawnLocks.IsHeldFor(SpawnLockID.FirstLock),
        enabledFall = EnabledFall,
        lastSpreadMoveUID = _lastSpreadMoveUID,
        remainAlphabetSpawnCount = RemainAlphabetSpawnCount,
        groupSpawnRemainCountList = _groupSpawnInfoList.ConvertAll(static group => group.remainCount),
        moveProgressStatusUnitList = [.. MoveProgressStatusUnitList],
        tryDifficultyID = GetCurrTryDifficultyID(),
        easyDifficultyMoveCount = _easyDifficultyMoveCount,
        remainPrePlayBoosterInfoList = _remainPrePlayBoosterInfoList.ConvertAll(static info => info.Clone()),
        remainWinStreakPrePlayBoosterInfoList = _remainWinStreakPrePlayBoosterInfoList.ConvertAll(static info => info.Clone()),
    };

    // ---- restoring

    public void SetInfo(InGameSnapshot snapshot)
    {
        SetLockedCheckAfterCompleteGenerate(true);
        SetInfo(snapshot.logic);
        Goals.SetInfo(snapshot.goal);
        _igm.BoosterManager.SetInfo(snapshot.boosterManager);
        _board.ClearElements();
        _board.SetInfo(snapshot.board);
        _igm.SkillManager.SetInfo(snapshot.skill);
        foreach (var element in snapshot.baseElementList)
            _board.SetBaseElement(element.ID, element.coord, element.stage)?.SetInfo(element);
        foreach (var element in snapshot.coverElementList)
            _board.SetCoverElement(element.ID, element.coord, element.stage)?.SetInfo(element);
        OnUpdateBoosterInfo?.Invoke();
        SetLockedCheckAfterCompleteGenerate(false);
        foreach (var element in _board.MakeElementList()) element.UpdateAfterInitBoard();
        UpdateConnectedElementShape();
        if (!IsFastMode()) UpdatePieceForm();
    }

    void SetInfo(SS_Logic snapshot)
    {
        MoveUID = snapshot.moveUID;
        // The colours move between the entries that are in play; the record stays as it is.
        var index = 0;
        foreach (var info in _spawnInfoList)
        {
            if (!info.isPiece || index >= snapshot.spawnPieceIDList.Count) continue;
            var old = snapshot.spawnPieceIDList[index++];
            (info.Piece, info.earlySpawnChance, info.spawnChance) = (old.Piece, old.earlySpawnChance, old.spawnChance);
        }
        UnlockFirstSpawn();
        if (snapshot.lockedFirstSpawn) LockFirstSpawn();
        (EnabledFall, _lastSpreadMoveUID, RemainAlphabetSpawnCount) =
            (snapshot.enabledFall, snapshot.lastSpreadMoveUID, snapshot.remainAlphabetSpawnCount);
        for (var i = 0; i < Math.Min(_groupSpawnInfoList.Count, snapshot.groupSpawnRemainCountList.Count); i++)
            _groupSpawnInfoList[i].remainCount = snapshot.groupSpawnRemainCountList[i];
        MoveProgressStatusUnitList.Clear();
        MoveProgressStatusUnitList.AddRange(snapshot.moveProgressStatusUnitList);
        if (snapshot.tryDifficultyID != 0) ChangeTryDifficulty(snapshot.tryDifficultyID);
        _easyDifficultyMoveCount = snapshot.easyDifficultyMoveCount;
        _remainPrePlayBoosterInfoList = snapshot.remainPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
        _remainWinStreakPrePlayBoosterInfoList = snapshot.remainWinStreakPrePlayBoosterInfoList.ConvertAll(static info => info.Clone());
        _hasRemainPrePlayBooster = HasRemainPrePlayBooster();
    }
}
