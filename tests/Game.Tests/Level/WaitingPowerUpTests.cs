using Fernwick;

namespace Game.Tests;

public class WaitingPowerUpTests
{
    /// <summary>Some levels place the player's power-ups only after a few moves.
    /// After a purchase, the player pays for those on the board, and gets the others back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_power_up_that_was_given_back_is_not_placed_on_the_board(bool buys)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var row = DataManager.I.GetTryDifficultySequenceData(1, 1)!;
        DataManager.I.SetTable(DataManager.Key.TryDifficultySequenceData,
            new TryDifficultySequenceData { levelGroupID = 1, level = 1, difficultySequenceID = row.difficultySequenceID,
            prePlayBoosterMoveCount = 1 });
        var own = Rockets;
        visitor.Level.Restart([new() { boosterType = PrePlayBoosterType.Line, count = 1 }], null);
        visitor.Until(() => visitor.Level.State == InGameState.Ready);
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.Equal(own - 1, Rockets);

        var bought = 0;
        if (buys)
            Purchases.CallProtocol_PurchaseNonCashShopItem(1, reward => bought = reward.prePlayBoosterCounts[0],
                static error => Assert.Fail($"{error}"));
        visitor.Wait(0.5f);
        // A pair makes no power-up of its own.
        var (logic, board) = (visitor.Level.Logic, visitor.Level.Board);
        var there = CountPowerUps();
        Assert.True(logic.InputTouch(board.CellsInView.Find(cell => cell.BaseElement is BE_Piece { ConnectedCount: 2 }
            && logic.IsValidInputTouch(cell.Coord))!.Coord));
        visitor.Until(() => logic.IsAtRest);
        visitor.Wait(3);
        Assert.Equal((buys ? own + bought : own - 1, buys ? 0 : 1), (Rockets, CountPowerUps() - there));
        Assert.Empty(visitor.Errors);

        int CountPowerUps() => board.Elements.Count(static element => element.IsPowerUp());
    }

    static int Rockets => Visitor.Player.GetPrePlayBoosterCount(PrePlayBoosterType.Line);
}
