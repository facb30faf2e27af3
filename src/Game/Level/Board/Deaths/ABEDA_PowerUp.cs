namespace Fernwick;

/// <summary>Base of the die actions of power-ups: locks the cells in reach, hits them one after another, and unlocks them. Each element is hit once,
/// even if several of its cells are in reach. Combinations also remove the dummies, which keep the cells of the joined power-ups.</summary>
public abstract class ABEDA_PowerUp : AElementDieAction
{
    Action? _onAddSkillPointTiming;

    // ---- fields set by templates

    public PowerUpType PowerUpType;
    public BoardCellLockID BoardCellLockID;

    protected readonly List<uint> _dummyUIDList = [];

    /// <summary>Hides the element: only the effects of the power-up stay visible.</summary>
    protected override void OnRun() => Element.DestroyView();

    // ---- skill points

    public void SetOnAddSkillPointTiming(Action callback) => _onAddSkillPointTiming = callback;

    /// <summary>Lets the skill points of the power-up start to fly. Does nothing if called again.</summary>
    protected void CallOnAddSkillPointTiming()
    {
        var callback = _onAddSkillPointTiming;
        _onAddSkillPointTiming = null;
        callback?.Invoke();
    }

    // ---- shared steps

    /// <summary>Collects the dummies of this combination, and locks them so that no other power-up hits them.</summary>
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
