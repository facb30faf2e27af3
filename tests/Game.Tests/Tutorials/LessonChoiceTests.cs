using Fernwick;

namespace Game.Tests;

public class LessonChoiceTests
{
    /// <summary>Lesson 1 belongs to level 12, lesson 2 to that and all later ones, lesson 3 to any.</summary>
    [Theory]
    [InlineData(11, "3")]
    [InlineData(12, "1 2 3 2")]
    [InlineData(15, "3 2")]
    public void Lessons_of_this_level_come_before_those_of_earlier_levels(int level, string asked)
    {
        using var world = new RuleWorld().WithPlayer(null);
        world.With(new TutorialData { ID = 1, levelIDType = LevelIDType.Release, levelGroupID = 1, level = 12 },
            new() { ID = 2, levelIDType = LevelIDType.Release, levelGroupID = 1, level = 12, checkPastLevel = true }, new() { ID = 3 });
        Global.UpdatePlayer(new PlayerRecord { useReleaseLevel = true, levelGroupID = 1, level = level });
        var ids = new List<int>();
        Assert.False(TutorialManager.Find(lesson =>
        {
            ids.Add(lesson.ID);
            return false;
        }));
        Assert.Equal(asked, string.Join(' ', ids));
    }
}
