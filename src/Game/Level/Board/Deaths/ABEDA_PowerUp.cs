namespace Fernwick;

/// Base of what power-ups do when they go off: lock the cells in their reach, hit them one after another, and unlock them. Each element is hit once,
/// even if several of its cells are reached. Combinations also remove the dummies that keep the cells of their parts.
public abstract class ABEDA_PowerUp : AElementDieAction
{
    Action? _onAddSkillPointTiming;

    // ---- authored

    public PowerUpType PowerUpType;
    public BoardCellLockID BoardCellLockID;

    protected readonly List<uint> _dummyUIDList = [];

    /// Hides the element: only the effects of the power-up stay visible.
    protected override void OnRun() => Element.DestroyView();

    // ---- skill points

    public void SetOnAddSkillPointTiming(Action callback) => _onAddSkillPointTiming = callback;

    /// Runs the callback the first time only.
    protected void CallOnAddSkillPointTiming()
    {
        var callback = _onAddSkillPointTiming;
        _onAddSkillPointTiming = null;
        callback?.Invoke();
    }

    // ---- shared steps

    /// Collects the dummies of this combination, and locks them so that no other power-up hits them.
    protected void CollectDummies()
    {
        _dummyUIDList.Clear();
        foreach (var cell in Board.CellsInView) CollectDummy(cell);
    }

    protected bool CollectDummy(BoardCell cell)
    {
        if (cell.BaseElement is not { ID: ElementIDs.Dummy, LockedForPowerUp: false } dummy) return false;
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
