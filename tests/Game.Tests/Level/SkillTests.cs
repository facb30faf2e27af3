using Fernwick;

namespace Game.Tests;

public class SkillTests
{
    static TestBoard Fire(string board, string covers = "", ulong seed = 1)
    {
        var level = new TestBoard(board, covers, seed: seed, start: new() { inGameSkillID = 1 });
        var skill = level.Manager.SkillManager.Skill!;
        skill.AddSkillPoint(skill.SkillData.gauge);
        level.Rest();
        return level;
    }

    /// <summary>Without blockers, missiles strike what the player would miss least.</summary>
    [Theory]
    // Missiles strike single pieces, not those of a group that makes a power-up.
    [InlineData("G B Y / R R R / R R R", "_ _ _ / R R R / R R R")]
    // A lone firecracker is set off rather than pieces of a group that makes a power-up. Two firecrackers that touch are spared.
    [InlineData("| # - - / G # R R / B # R R / # # R R", "_ # - - / _ # R R / _ # R R / # # R R")]
    public void Missiles_spare_useful_groups_and_power_ups(string board, string expected)
    {
        using var level = Fire(board);
        Assert.Equal(expected, level.ToString());
    }

    /// <summary>The first missile always hits a blocker, and the others mostly do. None strikes a blocker twice while another one is left.</summary>
    [Theory]
    [InlineData("S S S / R G R / G R G", "")]
    [InlineData("R G R / G R G / R G R", "i i i / . . . / . . .")]
    public void Missiles_hit_blockers_first(string board, string covers)
    {
        const int Volleys = 20;
        var struck = 0;
        for (var seed = 1ul; seed <= Volleys; seed++)
        {
            using var level = Fire(board, covers, seed);
            var left = (covers == "" ? level.ToString() : level.Covers).Count(static sign => sign is 'S' or 'i');
            Assert.InRange(left, 0, 2);
            struck += 3 - left;
        }
        Assert.InRange(struck, 2.3 * Volleys, 2.9 * Volleys);
    }

    /// <summary>Power-ups charge the skill, as its box says when touched. It fires by itself, and the level goes on.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_full_gauge_fires_the_skill(int skillID)
    {
        using var visitor = Visitor.InLevel(new() { inGameSkillID = skillID });
        visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
        // The first time, the hint about the skill opens by itself.
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Tap("box");
        visitor.Until(static () => Visitor.Popup == PopupID.MsgModeless);
        var skill = visitor.Level.SkillManager.Skill!;
        var volleys = 0;
        visitor.Level.SkillManager.OnUIEndedSkill += () => volleys++;
        skill.AddSkillPoint(skill.SkillData.gauge - 1);
        visitor.Level.GoalManager.SetMoveCount(99);
        visitor.Level.GoalManager.GoalInfos[0].remainingCount = 999;
        while (volleys == 0 && visitor.Level.State == InGameState.Play) visitor.TapBoard();
        Assert.Equal((1, 0), (volleys, visitor.Level.ProjectileManager.GetProjectileCount()));
        Assert.Empty(visitor.Errors);
    }
}
