namespace Fernwick;

/// While it lasts, moves are tried on the board itself: nothing is won, shuffled or counted. At its end the board is as it was.
sealed class Trial : IDisposable
{
    readonly InGameManager manager;
    readonly IDisposable? spawnLock;
    InGameSnapshot? before;

    /// Nothing new falls in: that would be luck.
    public Trial(InGameManager manager, bool locksSpawn = true)
    {
        this.manager = manager;
        before = manager.Logic.GetSnapshot();
        // Elements that jump up need something above them.
        if (manager.Logic.BoardMaker.LevelHasJumpUpForAuto) manager.Logic.Spawner.SetFixSpawn(ElementIDs.BE_ID_DUMMYPIECEFORAUTO, 1);
        else if (locksSpawn) spawnLock = manager.Board.LockSpawn(SpawnLockID.AutoPlay);
        SetRealPlay(false);
    }

    public InGameSnapshot Before => before!;
    public void TakeBack() => manager.Logic.SetInfo(Before);

    /// The board stays as it is now: all has been taken back, or another level has begun.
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
