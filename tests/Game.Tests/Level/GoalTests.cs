using Fernwick;

namespace Game.Tests;

public class GoalTests
{
    static string Goals(TestBoard level) =>
        string.Join(", ", level.Goals.GoalInfos.Select(goal => $"{goal.remainingCount}{(goal.enabled ? "" : " done")}"));

    [Theory]
    [InlineData("goal R 5", "3")]
    [InlineData("goal R 2", "0 done")]
    [InlineData("goal R 1", "0 done")]
    [InlineData("goal R 5\ngoal crate 2", "3, 1")]
    [InlineData("goal crate all", "1")]
    [InlineData("goal ice all\ngoal crate 1", "0 done, 0 done")]
    // More pots may fall in, so this goal isn't done.
    [InlineData("goal ice all\ngoal stone pot all\nspawn stone pot: chance 0", "0 done, 0")]
    public void A_move_counts_what_it_has_cleared_for_the_goals(string goals, string expected)
    {
        foreach (var isFast in (ReadOnlySpan<bool>)[true, false])
        {
            using var level = new TestBoard("G B Y C / C (R) R G / Y G B B", ". i . . / . . . . / . . . .", goals, isFast);
            level.Tap();
            Assert.Equal(expected, Goals(level));
        }
    }

    /// <summary>After a tap that is worth a move, the game waits longer before it shows a hint.</summary>
    [Theory]
    [InlineData("goal R 9", true)]
    [InlineData("goal Y 9", false)]
    public void A_tap_that_brings_a_goal_forward_delays_the_next_hint(string goal, bool isWorth)
    {
        using var level = new TestBoard("G B Y G / (R) R B Y / Y G B G", statements: goal);
        var before = level.Logic.BlockerScores.LastWorthInputTime;
        level.Tap();
        Assert.Equal(isWorth, level.Logic.BlockerScores.LastWorthInputTime > before);
    }

    /// <summary>A single move with power-ups can clear more than 20 pieces.</summary>
    [Theory]
    [InlineData("goal R 53", false)]
    [InlineData("goal R 120", true)]
    [InlineData("goal stone pot 20\nspawn stone pot: chance 0", false)]
    [InlineData("goal stone pot 40\nspawn stone pot: chance 0", true)]
    public void New_moves_are_called_too_few_only_if_very_much_is_missing(string goal, bool isOutOfReach)
    {
        using var level = new TestBoard("G B Y G / R R B Y / Y G B G", statements: goal);
        Assert.Equal(isOutOfReach, new ContinueOffer(level.Manager, 0).IsOutOfReach);
    }

    /// <summary>Elements below a roof count from the start, and so does every part of a film. The card of the level shows the same number.</summary>
    [Theory]
    [InlineData("goal ice all", "3")]
    [InlineData("goal film (start) all", "3")]
    public void A_goal_for_all_elements_of_a_kind_includes_hidden_ones(string goal, string expected)
    {
        const string Signs = "sign s = film (start)\nsign m = film (middle)\nsign e = film (end)\nsign ro = roof of 2 by 2, remote 9\n";
        using var level = new TestBoard(
            "G B Y G / Y R G Y / B G Y R / Y G (B) B", "s m e . / . . . i / . . . . / ro . . .",
            $"{Signs}{goal}\ncovers2\n  . . . .\n  . . . .\n  . . . .\n  i i . .");
        Assert.Equal(expected, $"{World.Current.Get<InGameManager>().LevelData_Brief.goalDataList![0].count}");
        Assert.True(level.Tap());
        Assert.Equal(expected, Goals(level));
    }

    /// <summary>The text "Only one to go" isn't for goals that take a power-up, a way down, or several taps.</summary>
    [Theory]
    [InlineData("crate", 1, true)]
    [InlineData("crate", 2, false)]
    [InlineData("stone pot", 1, false)]
    [InlineData("firefly jar", 1, false)]
    public void Only_goals_that_break_beside_a_match_are_called_one_tap_away(string thing, int stage, bool isOneTap)
    {
        using var level = new TestBoard($"G x{(stage > 1 ? stage : "")} B / (R) R Y", statements: $"sign x = {thing}\ngoal {thing} all");
        Assert.Equal(isOneTap, level.Goals.IsOneTapLeft);
    }

    [Fact]
    public void Each_missing_letter_of_a_ring_counts_as_a_hit()
    {
        using var level = new TestBoard("G B _ _ / (R) R RA _", statements: "goal ring of letters all");
        Assert.Equal((1, 4), (level.Goals.GetRemainGoalTotal(), level.Goals.CountHitsLeft()));
        level.Tap();
        Assert.Equal((1, 3), (level.Goals.GetRemainGoalTotal(), level.Goals.CountHitsLeft()));
    }
}
