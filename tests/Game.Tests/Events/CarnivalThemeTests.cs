using Fernwick;

namespace Game.Tests;

public sealed class CarnivalThemeTests
{
    /// <summary>Uses the levels that the game ships. `level`: the player's level.</summary>
    [Theory, InlineData(120), InlineData(300), InlineData(700)]
    public void Most_wagons_have_a_theme_which_changes_with_the_next_carnival(int level)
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
