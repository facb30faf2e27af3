using Fernwick;

namespace Game.Tests;

/// <summary>Moves and boosters that the tables add to some levels, and early levels in which no moves are for sale.</summary>
public class LevelGiftTests
{
    static TryDifficultySequenceData Change(int level, Action<TryDifficultySequenceData> change)
    {
        var row = new TryDifficultySequenceData { levelGroupID = 1, level = level, targetTryCount = 3, difficultySequenceID = 1 };
        change(row);
        DataManager.I.SetTable(DataManager.Key.TryDifficultySequenceData, row);
        return row;
    }

    [Theory]
    [InlineData(LevelCategory.Main, 0, 0)]
    [InlineData(LevelCategory.GrandCarnival, 0, 2)]
    [InlineData(LevelCategory.GrandCarnival, 2, 5)]
    public void A_level_begins_with_the_moves_of_its_category_and_its_skill(int category, int skillID, int extra)
    {
        using var visitor = new Visitor(scene: "OneLevel");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        Change(1, static _ => { });
        DataManager.I.SetTable(DataManager.Key.LevelCategoryAddMovesData,
            new LevelCategoryAddMovesData { ID = LevelCategory.GrandCarnival, targetTryCount = 3, maxMoves = 99, addMoves = 2 });
        DataManager.I.SetTable(DataManager.Key.LevelOverrideBySkillData, new LevelOverrideBySkillData { skillID = 2, addMoves = [1, 3] });
        (visitor.Level.StartInfo.levelCategoryID, visitor.Level.StartInfo.inGameSkillID) = (category, skillID);
        visitor.Level.FreeRestart();
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        var moves = visitor.Level.LevelData_Brief.moveCount + extra;
        Assert.Equal((moves, moves), (visitor.Level.GoalManager.StartMoveCount, visitor.Level.GoalManager.MoveCount));
    }

    [Fact]
    public void A_booster_given_by_the_level_can_be_used_again_and_again()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        Change(14, static row => row.infiniteBoosterIDs = [BoosterIDs.Dart]);
        visitor.StartLevel(14);
        var (level, own) = (visitor.Level, Visitor.Player.GetBoosterCount(BoosterIDs.Dart));
        level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 0);
        for (var i = 0; i < 2; i++)
        {
            visitor.Tap(visitor.World.FindTag("BoosterButton_1")!);
            visitor.Until(() => level.Logic.Boosters.ReadyBoosterData is not null);
            var target = level.Board.CellsInView.Find(cell => level.Logic.Boosters.CanRunBooster(cell.Coord))!;
            Assert.True(level.InputController.Touch_ReadyBoosterMode(target.Coord));
            visitor.Until(() => level.Logic.Boosters.ReadyBoosterData is null && level.Logic.IsAtRest);
        }
        level.GiveUp(static () => { });
        level.ExitInGame();
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Equal(own, Visitor.Player.GetBoosterCount(BoosterIDs.Dart));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(4, false)]
    [InlineData(7, true)]
    public void Newcomers_are_sold_no_moves(int number, bool isOffered)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(number);
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.TapBoard();
        visitor.Until(() => Visitor.Popup == PopupID.Continue || visitor.Level.State == InGameState.End);
        Assert.Equal(isOffered, Visitor.Popup == PopupID.Continue);
        Assert.Empty(visitor.Errors);
    }
}
