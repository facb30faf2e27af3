using Fernwick;
using static Fernwick.DisplayDifficultyType;

namespace Game.Tests;

public class WinPraiseTests
{
    [Theory]
    [InlineData("Done in 3 tries!", 2, 0, 2, 25, Hard, 1)]
    [InlineData("With the very last move!", 2, 1, 0, 25, Hard, 1, false, 90)]
    [InlineData("With the very last move!", 0, 0, 0, 25, Hard, 5)]
    [InlineData("What a rescue!", 0, 1, 4, 30, Hard, 5)]
    [InlineData("Just 2 moves! How did you do that?", 0, 0, 20, 2, Hard, 5)]
    [InlineData("A hard one, on the first try!", 0, 0, 4, 21, Hard, 5)]
    [InlineData("A very hard one, on the first try!", 0, 0, 4, 21, VeryHard, 5)]
    [InlineData("5 wins in a row!", 0, 0, 4, 21, Normal, 5)]
    [InlineData("5 wins in a row!", 0, 0, 4, 21, Normal, 5, false, 40)]
    [InlineData("45 pieces in one bang!", 0, 0, 12, 12, Normal, 4, true, 45)]
    [InlineData("Half the moves were enough!", 0, 0, 12, 12, Normal, 4, false, 20)]
    [InlineData("1 more level, and I’ll show you my fair!", 0, 0, 12, 12, Normal, 4, false, 20, 1)]
    [InlineData("One move left. Phew!", 1, 0, 1, 20, Normal, 0)]
    [InlineData("7 moves to spare!", 0, 0, 7, 20, Normal, 4)]
    [InlineData("12 moves to spare!", 0, 0, 12, 12, Normal, 4, true)]
    [InlineData("Saved by the bowling ball!", 0, 1, 0, 30, Hard, 5, false, 0, 0, BoosterIDs.Bowling)]
    public void A_win_is_praised_for_the_rarest_thing_about_it(string text, int losses, int continues, int movesLeft, int movesMade,
        DisplayDifficultyType difficulty, int winStreak, bool hasBought = false, int bang = 0, int toFair = 0, int savedBy = 0)
    {
        using var world = new RuleWorld();
        var praise = WinPraise.Of(new(losses, continues, movesLeft, movesMade, difficulty, winStreak, hasBought, bang, toFair, SavedBy: savedBy), []);
        Assert.Equal(text, praise.Text);
        Assert.True(Resources.Current.Exists($"Pictures/guide/host_{praise.Pose}"));
    }

    /// <summary>The player has finished the first building of the first island.
    /// The hive house takes 64 things of the first stage, and the swing tree 96.</summary>
    [Fact]
    public void The_praise_names_a_building_once_a_day_if_there_is_energy_for_it()
    {
        using var world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 10 });
        MergeStages.OnCook(DataManager.I, StringDataManager.I, ConstDataManager.I);
        var (notes, goals) = (new PlayerNotes(), Global.MergeHost.MergeChains.GetGoals(1));
        var sites = goals.Select(static (goal, i) =>
        {
            var site = new MergeBaseElementData { UID = (uint)i + 1, ID = goal.lockedGoalElementID, coord = new(i, 0) };
            site.SetSpecialProperty(new MEP_ConsumeElementID { consumeElementIDList = [.. goal.consumeElementIDs] });
            return site;
        }).ToList();
        Assert.Null(Find(10, 500));
        sites.RemoveAt(0);
        Assert.Null(Find(10, 63));
        Assert.Equal("Hive house", Find(10, 64));
        sites.RemoveAt(1);
        Assert.Null(Find(20, 96));
        notes.calledToIslandDay--;
        Assert.Null(Find(20, 95));
        Assert.Equal("Swing tree", Find(20, 96));
        notes.calledToIslandDay--;
        Assert.Null(Find(25, 500));
        sites.Clear();
        Assert.Null(Find(30, 500));

        string? Find(int level, int energy)
        {
            var player = new PlayerView();
            PlayerRecord record = new() { level = level, mergeData = new() { currentEpisodeID = 1, mergeBaseElementDataList = sites },
                lastEnergyFillTicks = world.Now.Ticks };
            record.AddEnergy_Rewarded(energy);
            player.SetInfo(record);
            if (WinPraise.FindBuilding(player, notes) is not { } building) return null;
            WinPraise.NoteBuilding(notes, building.SiteID);
            var praise = WinPraise.Of(new(0, 0, 7, 20, Normal, 5, false, Building: building.Name), []);
            Assert.Equal($"You have the energy to build: {building.Name}!", praise.Text);
            return building.Name;
        }
    }

    /// <summary>Similar wins get different praise. Only the last move is always named.</summary>
    [Theory]
    [InlineData(12, 50)]
    [InlineData(4, 0)]
    [InlineData(4, 0, 1)]
    [InlineData(4, 0, 0, 1)]
    public void No_praise_comes_back_within_three_wins(int movesLeft, int bang, int losses = 0, int continues = 0)
    {
        using var world = new RuleWorld();
        List<string> told = [];
        for (var win = 0; win < 9; win++)
            told.Add(WinPraise.Of(new(losses, continues, movesLeft, 10, Normal, 1, false, bang), [.. told.TakeLast(WinPraise.WinsToRemember)]).ID);
        Assert.True(continues == 0 || !told.Contains("moves_left"));
        for (var win = 0; win < 7; win++) Assert.Equal(3, told[win..(win + 3)].Distinct().Count());
        Assert.Equal("last_move_2", WinPraise.Of(new(losses, continues, 0, 10, Normal, 1, false, bang), ["one_left", "last_move"]).ID);
    }
}
