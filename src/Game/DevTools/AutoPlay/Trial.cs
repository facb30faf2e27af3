namespace Fernwick;

/// While this exists, moves can be tried on the board itself: nothing is won, shuffled or counted. Disposing of it restores the board.
sealed class Trial : IDisposable
{
    readonly InGameManager manager;
    readonly IDisposable? spawnLock;
    InGameSnapshot? before;

    /// `locksSpawn`: no new pieces fall, because they would be luck.
    public Trial(InGameManager manager, bool locksSpawn = true)
    {
        this.manager = manager;
        before = manager.Logic.GetSnapshot();
        // Elements that jump up need something above them, so dummies fall.
        if (manager.Logic.BoardMaker.LevelHasJumpUpForAuto) manager.Logic.Spawner.SetFixSpawn(ElementIDs.BE_ID_DUMMYPIECEFORAUTO, 1);
        else if (locksSpawn) spawnLock = manager.Board.LockSpawn(SpawnLockID.AutoPlay);
        SetRealPlay(false);
    }

    public InGameSnapshot Before => before!;
    public void TakeBack() => manager.Logic.SetInfo(Before);

    /// Leaves the board as it is now. Called when all moves were taken back, or another level has begun.
    public void Keep() => before = null;

    public void Dispose()
    {
        if (before is not null && manager.Logic.Exists()) TakeBack();
        manager.Logic.Spawner.ResetFixSpawn();
        SetRealPlay(true);
        spawnLock?.Dispose();
    }

    void SetRealPlay(bool isReal)
    {
        manager.Logic.EnabledShuffle = manager.Board.EnabledUpdatePieceForm = manager.ResultEvaluator.IsEnabled = isReal;
        if (isReal) manager.MissionManager.UnlockAdd();
        else manager.MissionManager.LockAdd();
    }
}
