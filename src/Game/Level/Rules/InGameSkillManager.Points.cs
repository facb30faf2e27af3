namespace Fernwick;

/// <summary>Power-ups that go off fill the gauge of the level's skill.</summary>
public sealed partial class InGameSkillManager
{
    readonly float _skillPointDelayForPowerUpCombination = 0.2f;

    /// <summary>Raised with the cell, the number and the kind of the points.
    /// The listener shows their flight, and calls `OnArrivedFlyingSkillPoint` at its end.</summary>
    public event Action<Coord, int, SkillPointKind>? ObtainSkillPoint;

    /// <summary>Raised for each power-up that joins a combination. The listener only shows a flight: the combination brings all the points.</summary>
    public event Action<Coord, Coord>? ObtainSurplusSkillPoint;
    public event Action? OnUIUsedSkill;
    public event Action? OnUIEndedSkill;

    InGameManager Manager => World.Get<InGameManager>();

    public static int CalculateSkillPoint(int elementID) => DataManager.I.GetElementPropertyForSkillData(elementID)?.skillGaugePoint ?? 0;

    /// <summary>Prepares the points of a power-up. The power-up's die action decides when the points start to fly.</summary>
    public void ArmSkillPoints(ABaseElement powerUp, int skillPoint, SkillPointKind kind, int surplus = 0)
    {
        if (powerUp.DieAction is ABEDA_PowerUp action)
        {
            var (coord, id) = (powerUp.Coord, powerUp.ID);
            action.SetOnAddSkillPointTiming(() => OnAddSkillPointTiming(coord, skillPoint, kind, surplus, id));
        }
        else Log.Error("Level", $"ABEDA_PowerUp is null. ID : {powerUp.ID}");
    }

    void OnAddSkillPointTiming(Coord coord, int skillPoint, SkillPointKind kind, int surplus, int elementID)
    {
        if (skillPoint < 1 || Manager.State != InGameState.Play || Skill is not { } skill || skill.IsPlaying
            && !Manager.Board.ContainsLock(InGameLogicLockType.WaitingSkill)) return;
        Log.Info("Level",
            $"AddSkillPoint. FlyingSkillPointID : {(int)kind + 1}, SkillPoint : {skillPoint}, "
                + $"SurplusSkillPointCount : {surplus} ElementID : {elementID}");
        if (Manager.Logic.IsFastMode() || ObtainSkillPoint is null) OnArrivedFlyingSkillPoint(skillPoint);
        else ObtainSkillPoint(coord, skillPoint, kind);
    }

    public void OnArrivedFlyingSkillPoint(int skillPoint) => Skill?.AddSkillPoint(skillPoint);

    public IEnumerator<Wait> ProcessShowSkillPointMoveForPowerUpCombination(List<Coord> fromCoordList, Coord toCoord)
    {
        yield return Wait.Seconds(_skillPointDelayForPowerUpCombination);
        foreach (var coord in fromCoordList) ObtainSurplusSkillPoint?.Invoke(coord, toCoord);
    }

    /// <summary>Called when the skill begins to act. Afterwards the board settles as after a move.</summary>
    public void OnUsedSkill()
    {
        Manager.Logic.NoteMove();
        OnUIUsedSkill?.Invoke();
    }

    public void OnEndedSkill() => OnUIEndedSkill?.Invoke();
}
