namespace Fernwick;

/// Fires by itself as soon as its gauge is full and the board rests.
public abstract class AInGameSkill : Component
{
    const string DIMMER_ID = "AInGameSkill.ProcessUseSkill_Auto";

    Action<int, int> _onUpdated = static (_, _) => { };

    public SkillData SkillData { get; private set; } = new();
    public bool IsPlaying { get; private set; }
    public int CurrSkillPoint { get; private set; }

    /// Points that have landed, and that the screen still fills in.
    public int PreAddedSkillPoint { get; private set; }

    /// After so many moves it fired last; -1 before the first time.
    public int SkillUsedElapsedMove { get; private set; } = -1;

    protected InGameManager Manager => World.Get<InGameManager>();

    /// What it does.
    protected abstract IEnumerator<Wait> ProcessUseSkill();

    public void Init(SkillData skillData, Action<int, int> onUpdated) => (SkillData, _onUpdated) = (skillData, onUpdated);

    public void PreAddSkillPoint(int skillPoint) => PreAddedSkillPoint += skillPoint;
    public void RemovePreAddedSkillPoint(int skillPoint) => PreAddedSkillPoint -= skillPoint;
    public bool IsSkillPointFull() => CurrSkillPoint + PreAddedSkillPoint >= SkillData.gauge;

    /// What comes while it acts is lost.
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

    /// A gauge that was full then is used again.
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
        using var touches = Manager.HoldTouches(DIMMER_ID);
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
