using Fernwick;

namespace Game.Tests;

/// <summary>Tests a sample of the difficulty curve. tools/Balance measures all levels.</summary>
public sealed class LevelDifficultyTests
{
    const int Games = 40;

    [Theory]
    [InlineData(5, 0.85, 1)]
    [InlineData(31, 0.75, 1)]
    [InlineData(66, 0.7, 1)]
    [InlineData(94, 0.2, 0.7)]
    [InlineData(40, 0.05, 0.5)]
    [InlineData(120, 0.05, 0.5)]
    public void Levels_are_as_hard_as_planned_and_skill_wins_them(int number, double least, double most)
    {
        var won = WonBy(HeadlessGame.GreedyPlayer, number);
        Assert.InRange(won, least, most);
        Assert.True(WonBy(HeadlessGame.RandomPlayer, number) < won * 0.75);
    }

    /// <summary>Every random board has a group for a power-up. In the first levels, a power-up may lie there instead.</summary>
    [Fact]
    public void Newcomers_can_make_a_power_up_or_set_one_off_with_their_first_tap()
    {
        const int First = 1, FirstWithGroup = 16, Last = 40, Boards = 20;
        var hasGroup = HeadlessGame.PlayAll(HeadlessGame.RandomPlayer, (Last - First + 1) * Boards, static (game, number) =>
        {
            game.Start(Read(First + number / Boards), (ulong)number, new());
            var logic = game.Manager.Logic;
            return game.Manager.Board.CellsInView.Exists(cell =>
            {
                if (cell.BaseElement is ABE_PowerUp) return First + number / Boards < FirstWithGroup;
                var group = new List<Coord>();
                if (cell.BaseElement is BE_Piece piece) logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, cell.Coord, group);
                return group.Count >= logic.PowerUps.RequirePieceCountMinForGeneratePowerUp;
            });
        });
        int[] without = [.. Enumerable.Range(0, hasGroup.Length).Where(number => !hasGroup[number]).Select(static number => First + number / Boards)];
        Assert.Empty(without);
    }

    static double WonBy(string player, int number) =>
        HeadlessGame.PlayAll(Read(number), player, Games).Count(static game => game.Result == ResultID.Clear) / (double)Games;

    static InGameLevelData_Editor Read(int number)
    {
        var file = Content.FileOf($"Levels/1/{number}.txt");
        return LevelText.Read(file, File.ReadAllText(file), []);
    }
}
