using Fernwick;

namespace Game.Tests;

public sealed class CarnivalThemeTests
{
    /// By the levels as they are.
    [Theory, InlineData(120), InlineData(300), InlineData(700)]
    public void The_levels_of_most_wagons_have_something_in_common_and_next_time_something_else(int level)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(level, ContentsOpenType.GrandCarnival);
        var (first, next) = (FindThemes(), FindThemes());
        Assert.All([first, next], static themes => Assert.True(themes.Count(static theme => theme != 0) >= 3, string.Join(", ", themes)));
        Assert.NotEqual(first, next);
        Assert.Empty(visitor.Errors);

        static int[] FindThemes()
        {
            var record = Visitor.Player.Record;
            GrandCarnivalRules.RefreshGrandCarnival(record, GameTimeManager.UtcNow);
            return [.. record.grandCarnivalPlayData!.stageDataList.Select(stage => GrandCarnivalRules.FindTheme(record, stage))];
        }
    }
}
