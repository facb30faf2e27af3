using Fernwick;

namespace Game.Tests;

public class SkillTests
{
    /// Power-ups charge it, it fires by itself, and the level goes on.
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_full_gauge_fires_the_skill(int skillID)
    {
        using var visitor = Visitor.InLevel(new() { inGameSkillID = skillID });
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        var skill = visitor.Level.SkillManager.Skill!;
        var volleys = 0;
        visitor.Level.SkillManager.OnUIEndedSkill += () => volleys++;
        skill.AddSkillPoint(99);
        visitor.Level.GoalManager.SetMoveCount(99);
        visitor.Level.GoalManager.GoalInfos[0].remainingCount = 999;
        while (volleys == 0 && visitor.Level.State == InGameState.Play) visitor.TapBoard();
        Assert.Equal((1, 0), (volleys, visitor.Level.ProjectileManager.GetProjectileCount()));
        Assert.Empty(visitor.Errors);
    }
}
