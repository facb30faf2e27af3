namespace Fernwick;

/// <summary>The skill of a level, which acts by itself as soon as its gauge is full and the board is at rest.</summary>
public abstract class AInGameSkill : Component
{
    const string DimmerID = "AInGameSkill.ProcessUseSkill_Auto";

    Action<int, int> _onUpdated = static (_, _) => { };

    public SkillData SkillData { get; private set; } = new();
    public bool IsPlaying { get; private set; }
    public int CurrSkillPoint { get; private set; }

    /// <summary>Points that have reached the gauge, but are not in `CurrSkillPoint` yet, because the bar is still filling up.</summary>
    public int PreAddedSkillPoint { get; private set; }

    /// <summary>Moves made when the skill last acted; -1 if it never has.</summary>
    public int SkillUsedElapsedMove { get; private set; } = -1;

    protected InGameManager Manager => World.Get<InGameManager>();

    protected abstract IEnumerator<Wait> ProcessUseSkill();

    public void Init(SkillData skillData, Action<int, int> onUpdated) => (SkillData, _onUpdated) = (skillData, onUpdated);

    public void PreAddSkillPoint(int skillPoint) => PreAddedSkillPoint += skillPoint;
    public void RemovePreAddedSkillPoint(int skillPoint) => PreAddedSkillPoint -= skillPoint;
    public bool IsSkillPointFull() => CurrSkillPoint + PreAddedSkillPoint >= SkillData.gauge;

    /// <summary>Adds points to the gauge. Points that arrive while the skill acts are lost.</summary>
    public void AddSkillPoint(int skillPoint)
    {
        if (IsPlaying) return;
        SetCurrSkillPoint(Math.Min(SkillData.gauge, CurrSkillPoint + skillPoint));
        if (CurrSkillPoint >= SkillData.gauge && SkillData.inGameSkillType == InGameSkillType.Auto) StartRoutine(ProcessUseSkill_Auto());
    }

    void SetCurrSkillPoint(int skillPoint)
    {
        CurrSkillPoint = skillPoint;
        _onUpdated(skillPoint, SkillData.gauge);
    }

    /// <summary>Restores the gauge from a snapshot. If the gauge is full, the skill acts again.</summary>
    public void SetInfo(SS_Skill snapshot)
    {
        SkillUsedElapsedMove = snapshot.skillUsedElapsedMove;
        SetCurrSkillPoint(snapshot.currSkillPoint);
        AddSkillPoint(0);
    }

    IEnumerator<Wait> ProcessUseSkill_Auto()
    {
        var logic = Manager.Logic;
        IsPlaying = true;
        SkillUsedElapsedMove = Manager.GoalManager.ElapsedMoveCount;
        using var touches = Manager.HoldTouches(DimmerID);
        using (Manager.Board.Lock(InGameLogicLockType.WaitingSkill))
        {
            yield return Wait.NextFrame;
            while (logic.IsStrictPlaying) yield return Wait.NextFrame;
        }
        Manager.SkillManager.OnUsedSkill();
        Log.Info("Level", $"SkillUse_Auto. ID : {SkillData.ID}");
        using (Manager.Board.Lock(InGameLogicLockType.Skill)) yield return Wait.For(ProcessUseSkill());
        Manager.SkillManager.OnEndedSkill();
        PreAddedSkillPoint = 0;
        SetCurrSkillPoint(0);
        IsPlaying = false;
    }

    public void Stop()
    {
        StopRoutines();
        IsPlaying = false;
    }
}
