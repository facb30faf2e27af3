namespace Fernwick;

/// What all power-ups do when they go off: lock the cells that they will sweep, hit them in their order, let go.
/// One power-up hits an element once, however many cells of it are reached. Combinations
/// leave dummies in the places of their parts; they take these away.
public abstract class ABEDA_PowerUp : AElementDieAction
{
    Action? _onAddSkillPointTiming;

    // ---- authored

    public PowerUpType PowerUpType;
    public BoardCellLockID BoardCellLockID;

    protected readonly List<uint> _dummyUIDList = [];

    /// From now on its effects are seen, not itself.
    protected override void OnRun() => Element.DestroyView();

    // ---- skill points: the logic says which, the action says when

    public void SetOnAddSkillPointTiming(Action callback) => _onAddSkillPointTiming = callback;

    /// Once for each time that it goes off.
    protected void CallOnAddSkillPointTiming()
    {
        var callback = _onAddSkillPointTiming;
        _onAddSkillPointTiming = null;
        callback?.Invoke();
    }

    // ---- shared steps

    /// Nobody else may hit the dummies of this combination.
    protected void CollectDummies()
    {
        _dummyUIDList.Clear();
        foreach (var cell in Board.CellsInView) CollectDummy(cell);
    }

    protected bool CollectDummy(BoardCell cell)
    {
        if (cell.BaseElement is not { ID: ElementIDs.BE_ID_DUMMY, LockedForPowerUp: false } dummy) return false;
        dummy.SetLockedForPowerUp(true);
        _dummyUIDList.Add(dummy.UID);
        return true;
    }

    protected void DestroyDummies()
    {
        foreach (var uid in _dummyUIDList) if (Board.GetElement(uid) is { } dummy) Board.DestroyBaseElement(dummy.Coord);
    }

    protected bool IsDummy(AElement element) => _dummyUIDList.Contains(element.UID);
    protected bool IsFree(AElement? element) => element is not null && (!element.LockedForPowerUp || IsDummy(element));
}
