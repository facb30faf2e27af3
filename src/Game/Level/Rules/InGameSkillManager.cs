namespace Fernwick;

/// <summary>The skill of the level, if it has one, and its gauge.</summary>
public sealed partial class InGameSkillManager : Component
{
    public AInGameSkill? Skill { get; private set; }

    /// <summary>World position of the end of the gauge, from where the skill sends its missiles. Set by the screen.</summary>
    public Vector2 SkillGaugeEndWorldPos { get; set; }

    /// <summary>Raised with the points on the gauge, and the number that fills it.</summary>
    public event Action<int, int>? OnUpdatedSkillPoint;

    public void SetSkill(int skillID)
    {
        ResetSkill();
        if (skillID == 0) return;
        if (DataManager.I.GetSkillData(skillID) is not { } row)
        {
            Log.Error("Level", $"Not found SkillData : {skillID}");
            return;
        }
        Skill = Template.Get($"InGameSkill/{skillID}").Instantiate(World, Node).Get<AInGameSkill>();
        Skill?.Init(row, (current, max) => OnUpdatedSkillPoint?.Invoke(current, max));
    }

    public void ResetSkill()
    {
        Skill?.Stop();
        Skill?.Node.Destroy();
        Skill = null;
    }

    /// <summary>Fills the gauge, so that the skill acts before the first move.</summary>
    public void Fill() => Skill?.AddSkillPoint(Skill.SkillData.gauge);

    public void Stop() => Skill?.Stop();
    public bool IsEnabled() => Skill is not null;
    public bool IsPlaying() => Skill is { IsPlaying: true };

    public SS_Skill GetSnapshot() =>
        Skill is null ? new()
            : new() { currSkillPoint = Skill.CurrSkillPoint + Skill.PreAddedSkillPoint, skillUsedElapsedMove = Skill.SkillUsedElapsedMove };
    public void SetInfo(SS_Skill snapshot) => Skill?.SetInfo(snapshot);
}

public sealed class SS_Skill
{
    public int currSkillPoint, skillUsedElapsedMove;
}
