namespace Fernwick;

/// What all power-ups do when they go off: lock the cells that they will sweep, hit them in their order, let go.
/// One power-up hits an element once, however many cells of it are reached. Combinations leave dummies in the places of their parts; they take these away.
public abstract class ABEDA_PowerUp : ABaseElementDieAction
{
    public delegate void AddSkillPointTiming(ABEDA_PowerUp action, int elementID, Coord coord, int skillPoint, int surplusSkillPointCount,
        int flyingSkillPointID, int flyingGoalGroupIndex, int flyingGoalCount);

    readonly record struct SkillPointArguments(int ElementID, Coord Coord, int SkillPoint, int SurplusCount, int FlyingID, int GroupIndex, int Count);

    AddSkillPointTiming? _onAddSkillPointTiming;
    SkillPointArguments _skillPoint;

    // ---- authored

    public PowerUpType PowerUpType;
    public BoardCellLockID BoardCellLockID;

    protected readonly List<uint> _dummyUIDList = [];

    /// From now on its effects are seen, not itself.
    protected override void OnRun() => Element.DestroyView();

    // ---- skill points: the logic says which, the action says when

    public void SetOnAddSkillPointTiming(AddSkillPointTiming callback, int elementID, Coord coord, int skillPoint, int surplusSkillPointCount,
        int flyingSkillPointID, int flyingGoalGroupIndex, int flyingGoalCount)
    {
        _onAddSkillPointTiming = callback;
        _skillPoint = new(elementID, coord, skillPoint, surplusSkillPointCount, flyingSkillPointID, flyingGoalGroupIndex, flyingGoalCount);
    }

    public void ResetOnAddSkillPointTiming() => _onAddSkillPointTiming = null;

    protected void CallOnAddSkillPointTiming() =>
        _onAddSkillPointTiming?.Invoke(this, _skillPoint.ElementID, _skillPoint.Coord, _skillPoint.SkillPoint,
        _skillPoint.SurplusCount, _skillPoint.FlyingID, _skillPoint.GroupIndex, _skillPoint.Count);

    // ---- shared steps

    /// Nobody else may hit the dummies of this combination.
    protected void CollectDummies()
    {
        _dummyUIDList.Clear();
        foreach (var cell in Board.CellsInView) CollectDummy(cell);
    }

    protected bool CollectDummy(BoardCell cell)
    {
        if (cell.BaseElement is not { ID: Common.BE_ID_DUMMY, LockedForPowerUp: false } dummy) return false;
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

    protected bool Hit(Coord coord, uint hitFromElementUID, PowerUpType type, List<uint> dontHitUIDList, bool checkBE, bool checkCE) =>
        Logic.PowerUpHit(coord, hitFromElementUID, ElementID, type, dontHitUIDList, checkBE, checkCE);
}
