namespace Fernwick;

/// <summary>Lets moves be tried on the board itself: until it is disposed of, nothing is won, shuffled or counted.
/// `Dispose` restores the board.</summary>
sealed class Trial : IDisposable
{
    readonly InGameManager _manager;
    readonly IDisposable? _spawnLock;
    InGameSnapshot? _before;

    /// <summary>`locksSpawn`: true if no new pieces fall, because new pieces are a matter of luck.</summary>
    public Trial(InGameManager manager, bool locksSpawn = true)
    {
        _manager = manager;
        _before = manager.Logic.GetSnapshot();
        // Let dummy pieces fall: elements that jump up need something above them.
        if (manager.Logic.BoardMaker.LevelHasJumpUpForAuto) manager.Logic.Spawner.SetFixSpawn(ElementIDs.DummyPieceForAuto, 1);
        else if (locksSpawn) _spawnLock = manager.Board.LockSpawn(SpawnLockID.AutoPlay);
        SetRealPlay(false);
    }

    public InGameSnapshot Before => _before!;
    public void TakeBack() => _manager.Logic.SetInfo(Before);

    /// <summary>Leaves the board as it is now. Called when all moves were taken back, or another level has begun.</summary>
    public void Keep() => _before = null;

    public void Dispose()
    {
        if (_before is not null && _manager.Logic.Exists()) TakeBack();
        _manager.Logic.Spawner.ResetFixSpawn();
        SetRealPlay(true);
        _spawnLock?.Dispose();
    }

    void SetRealPlay(bool isReal)
    {
        _manager.Logic.EnabledShuffle = _manager.Board.EnabledUpdatePieceForm = _manager.ResultEvaluator.IsEnabled = isReal;
        if (isReal) _manager.MissionManager.UnlockAdd();
        else _manager.MissionManager.LockAdd();
    }
}
