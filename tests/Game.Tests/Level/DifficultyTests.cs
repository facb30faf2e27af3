using Fernwick;

namespace Game.Tests;

public class DifficultyTests
{
    const string Level = "moves 4\ngoal R 5\ncolors R G B\nboard\n";
    const string Plain = "  R G B\n  G B R";

    /// <summary>A level that adapts along the difficulties 201, 202 and 203.</summary>
    static LevelFixture Adapting(int start = 5000, int tolerance = 100) => new(Level + Plain, info =>
    {
        info.tryDifficultyID = 0;
        info.dynamicDifficultyID = 9;
        var constants = new ConstData
        {
            tryDifficultyIDListForDynamicDifficulty_3 = [200, 201, 202, 203, 204],
            easyThresholdForDynamicDifficulty = 203,
            easyThresholdExceedToleranceCount = tolerance,
            difficultyChangeForEasyThreshold = 1,
            dynamicDifficultyChangeDegreeWeightPermyriad = 10000,
        };
        ConstDataManager.I = new(constants);
        DataManager.I.SetTable(DataManager.Key.DynamicDifficultyData,
            new DynamicDifficultyData { ID = 9, curveID = 1, startDifficultyIndexPermyriad = start, minDifficultyID = 201, maxDifficultyID = 203 });
        DataManager.I.SetTable(DataManager.Key.DynamicDifficultyChangeDegreeData,
            new DynamicDifficultyChangeDegreeData { ID = 1, threshold = -2000, difficultyChange = -1 },
            new DynamicDifficultyChangeDegreeData { ID = 2, threshold = 0 },
            new DynamicDifficultyChangeDegreeData { ID = 3, threshold = 500, difficultyChange = 1 });
        DataManager.I.SetTable(DataManager.Key.TryDifficultyData,
            [.. Enumerable.Range(201, 3).Select(id => new TryDifficultyData { ID = id, pieceCount = 3, powerUpLineDirBlockerTarget = id })]);
    });

    [Theory]
    [InlineData(5000, 202)]
    [InlineData(10000, 203)]
    [InlineData(-20000, 201)]
    public void A_level_that_adapts_begins_with_the_difficulty_that_its_row_names(int start, int expected)
    {
        using var level = Adapting(start);
        Assert.Equal(expected, level.Logic.Difficulty.GetCurrTryDifficultyID());
    }

    /// <summary>Of 100 units of work, the curve wants 75 to be left after the first of four moves, then 50, 25, and none.</summary>
    [Theory]
    [InlineData(75, 202)]
    [InlineData(79, 202)]
    [InlineData(80, 203)]
    [InlineData(60, 201)]
    public void A_level_becomes_harder_or_easier_after_a_move(int workLeft, int expected)
    {
        using var level = Adapting();
        level.Logic.Difficulty.SetDynamicDifficulty(4, 100, 9);
        level.Manager.GoalManager.SetStartBlockerScore(100);
        level.Manager.GoalManager.PreDecreaseMoveCount();
        level.Manager.GoalManager.SetRemainBlockerScorePowerUpAdjusted(workLeft);

        level.Logic.Difficulty.CheckDynamicDifficulty();

        Assert.Equal(expected, level.Logic.Difficulty.GetCurrTryDifficultyID());
        Assert.Equal(expected, level.Logic.Difficulty.PowerUpLineDirBlockerTargetPermyriad);
    }

    /// <summary>The level becomes harder only once. After that, the difficulty follows the player again.</summary>
    [Fact]
    public void A_level_becomes_harder_after_some_easy_moves()
    {
        using var level = Adapting(start: 10000, tolerance: 2);
        DataManager.I.SetTable(DataManager.Key.DynamicDifficultyChangeDegreeData,
            new DynamicDifficultyChangeDegreeData { ID = 1, threshold = -10000, difficultyChange = -1 },
            new DynamicDifficultyChangeDegreeData { ID = 3, threshold = 100000, difficultyChange = 1 });
        ConstDataManager.I.Data.easyThresholdForDynamicDifficulty = 201;
        ConstDataManager.I.Data.difficultyChangeForEasyThreshold = 3;
        level.Logic.Difficulty.SetDynamicDifficulty(9, 100, 9);
        level.Manager.GoalManager.SetMoveCount(9);
        level.Manager.GoalManager.SetStartBlockerScore(100);
        var steps = new List<int>();
        for (var move = 0; move < 6; move++)
        {
            level.Manager.GoalManager.PreDecreaseMoveCount();
            level.Logic.Difficulty.CheckDynamicDifficulty();
            steps.Add(level.Logic.Difficulty.GetCurrTryDifficultyID());
        }
        Assert.Equal([202, 201, 202, 201, 202, 201], steps);
    }

    [Fact]
    public void The_last_move_plays_with_the_last_difficulty()
    {
        using var level = Adapting(-1);
        level.Logic.Difficulty.SetDynamicDifficulty(4, 100, 9);
        level.Manager.GoalManager.SetStartBlockerScore(100);
        level.Manager.GoalManager.SetRemainBlockerScorePowerUpAdjusted(25);
        for (var i = 0; i < 3; i++) level.Manager.GoalManager.PreDecreaseMoveCount();

        level.Logic.Difficulty.CheckDynamicDifficulty();

        Assert.Equal((201, 203), (level.Logic.Difficulty.GetCurrTryDifficultyID(), level.Logic.Difficulty.PowerUpLineDirBlockerTargetPermyriad));
    }

    [Theory]
    [InlineData("- R -\n  B * G", 40)]       // three single power-ups
    [InlineData("- * R\n  B G |", 40)]       // two that can be combined, and a single one
    [InlineData("- * |\n  B G R", 30)]       // three together count as their best two
    public void Power_ups_are_worth_what_they_can_do(string board, int expected)
    {
        using var level = new LevelFixture($"{Level}  {board}", _ => ConstDataManager.I = new(new()
        {
            powerUpScore_LB = 10,
            powerUpScore_AB = 20,
            powerUpCombinationScoreWeight_AB_LB = 3,
        }));
        Assert.Equal(expected, level.Logic.BlockerScores.GetPowerUpScoreOnBoard());
    }
}
