namespace Fernwick;

/// <summary>Records the whole level each time that the board is at rest, so that developers can take moves back.</summary>
public sealed partial class InGameLogic
{
    const int SnapshotMax = 100;

    readonly List<InGameSnapshot> _snapshotList = [];

    /// <summary>Index of the snapshot that the board shows now.</summary>
    public int LastSnapshotIndex { get; private set; } = -1;
    public int? LastSnapshotMoveCount => LastSnapshotIndex < 0 ? null : _snapshotList[LastSnapshotIndex].goal.moveCount;
    public int GetRedoCount() => _snapshotList.Count - 1 - LastSnapshotIndex;

    public void ResetSnapshots()
    {
        _snapshotList.Clear();
        LastSnapshotIndex = -1;
    }

    public void CaptureSnapshotDuringPlay()
    {
        if (_needCaptureSnapshot) CaptureSnapshot();
    }

    public void CaptureSnapshot()
    {
        if (ImpatientInput || GameBuild.IsRelease() || Manager.StartInfo.autoPlayMode || Manager.SkillManager.IsPlaying()) return;
        _needCaptureSnapshot = false;
        Log.Info("Level", $"BS : {Goals.RemainBlockerScore}, Adjusted BS : {Goals.RemainBlockerScorePowerUpAdjusted}");
        AddSnapshot(GetSnapshot());
    }

    /// <summary>Adds a snapshot. Removes the snapshots of moves that were taken back before.</summary>
    void AddSnapshot(InGameSnapshot snapshot)
    {
        _snapshotList.RemoveRange(LastSnapshotIndex + 1, GetRedoCount());
        _snapshotList.Add(snapshot);
        if (_snapshotList.Count > SnapshotMax) _snapshotList.RemoveAt(0);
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
            boosterManager = Manager.BoosterManager.GetSnapshot(), goal = Goals.GetSnapshot(), board = Board.GetSnapshot(),
            logic = GetLogicSnapshot(), skill = Manager.SkillManager.GetSnapshot(),
        };
        // Include the hidden cells: elements may be waiting there.
        foreach (var cell in Board.Cells)
        {
            // A large element lies in several cells.
            if (cell.BaseElement is { } element && !snapshot.baseElementList.Exists(other => other.UID == element.UID))
                snapshot.baseElementList.Add(element.GetSnapshot());
            if (cell.CoverElement is { } cover && !snapshot.coverElementList.Exists(other => other.UID == cover.UID))
                snapshot.coverElementList.Add(cover.GetSnapshot());
        }
        return snapshot;
    }

    SS_Logic GetLogicSnapshot()
    {
        var snapshot = new SS_Logic { moveUID = MoveUID, enabledFall = EnabledFall, lastSpreadMoveUID = _lastSpreadMoveUID };
        Spawner.Fill(snapshot);
        Difficulty.Fill(snapshot);
        PrePlayBoosters.Fill(snapshot);
        return snapshot;
    }

    // ---- restoring

    public void SetInfo(InGameSnapshot snapshot)
    {
        Goals.SetLockedCheckAfterCompleteGenerate(true);
        SetInfo(snapshot.logic);
        Goals.SetInfo(snapshot.goal);
        Manager.BoosterManager.SetInfo(snapshot.boosterManager);
        Board.ClearElements();
        Board.SetInfo(snapshot.board);
        Manager.SkillManager.SetInfo(snapshot.skill);
        foreach (var element in snapshot.baseElementList)
            Board.SetBaseElement(element.ID, element.coord, element.stage)?.SetInfo(element);
        foreach (var element in snapshot.coverElementList)
            Board.SetCoverElement(element.ID, element.coord, element.stage)?.SetInfo(element);
        Boosters.OnUpdateBoosterInfo?.Invoke();
        Goals.SetLockedCheckAfterCompleteGenerate(false);
        foreach (var element in Board.MakeElementList()) element.UpdateAfterInitBoard();
        PieceForms.UpdateConnectedElementShape();
        if (!IsFastMode()) PieceForms.UpdatePieceForm();
    }

    void SetInfo(SS_Logic snapshot)
    {
        (MoveUID, EnabledFall, _lastSpreadMoveUID) = (snapshot.moveUID, snapshot.enabledFall, snapshot.lastSpreadMoveUID);
        Spawner.SetInfo(snapshot);
        Difficulty.SetInfo(snapshot);
        PrePlayBoosters.SetInfo(snapshot);
    }
}
