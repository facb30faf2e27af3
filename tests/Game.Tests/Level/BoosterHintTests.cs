using Fernwick;

namespace Game.Tests;

public class BoosterHintTests
{
    /// <summary>A party blower would hit the most, but the player has none.</summary>
    [Fact]
    public void With_few_moves_left_a_booster_that_the_player_has_glows()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(48);
        var boosters = visitor.Level.BoosterManager;
        foreach (var booster in boosters.BoosterInfos) booster.count = 0;
        boosters.SetBoosterCount(BoosterIDs.Bowling, 3);
        visitor.Level.GoalManager.SetMoveCount(3);
        visitor.Wait(2.5f);
        Assert.Equal([BoosterIDs.Bowling], Glowing(visitor));
        boosters.SetBoosterCount(BoosterIDs.Bowling, 0);
        visitor.Wait(1.5f);
        Assert.Empty(Glowing(visitor));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void No_booster_glows_if_one_tap_can_win()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(22);
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 3);
        var goals = visitor.Level.GoalManager;
        var group = visitor.Level.Board.CellsInView.ConvertAll(static cell => cell.BaseElement).OfType<BE_Piece>()
            .First(piece => piece.ConnectedCount > 1 && goals.GetGoalInfo(piece.ID, piece.GroupGoalID) is not null);
        foreach (var goal in goals.GoalInfos) goal.remainingCount = 0;
        var wanted = goals.GetGoalInfo(group.ID, group.GroupGoalID)!;
        goals.SetMoveCount(2);
        wanted.remainingCount = group.ConnectedCount;
        visitor.Wait(2.5f);
        Assert.Empty(Glowing(visitor));
        wanted.remainingCount = 40;
        visitor.Wait(2.5f);
        Assert.NotEmpty(Glowing(visitor));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>With two moves left, the player has time to find that tap.</summary>
    [Theory, InlineData(1, true), InlineData(2, false)]
    public void The_tap_that_wins_is_shown_at_once_before_the_last_move(int moves, bool hops)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(22);
        var goals = visitor.Level.GoalManager;
        var group = visitor.Level.Board.CellsInView.ConvertAll(static cell => cell.BaseElement).OfType<BE_Piece>()
            .First(piece => piece.ConnectedCount > 1 && goals.GetGoalInfo(piece.ID, piece.GroupGoalID) is not null);
        foreach (var goal in goals.GoalInfos) goal.remainingCount = 0;
        goals.GetGoalInfo(group.ID, group.GroupGoalID)!.remainingCount = group.ConnectedCount;
        goals.SetMoveCount(moves);
        var hasHopped = false;
        for (var frame = 0; frame < 90; frame++, visitor.World.Step(1 / 60f)) hasHopped |= group.View!.Node.Position != default;
        Assert.Equal(hops, hasHopped);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The last crate stands beside a group.</summary>
    [Fact]
    public void No_booster_glows_if_a_group_beside_the_last_goal_can_win()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(48);
        var (board, goals) = (visitor.Level.Board, visitor.Level.GoalManager);
        foreach (var id in new[] { BoosterIDs.Dart, BoosterIDs.Bowling }) visitor.Level.BoosterManager.SetBoosterCount(id, 3);
        goals.SetMoveCount(3);
        visitor.Wait(2.5f);
        Assert.NotEmpty(Glowing(visitor));
        Assert.Contains(board.CellsInView, cell => cell.BaseElement is BE_Piece { ConnectedCount: > 1 } piece
            && new[] { cell.Coord.Left(), cell.Coord.Right(), cell.Coord.Up(), cell.Coord.Down() }.Any(side =>
                board.IsValidSideMatchHit(side, piece.PieceColorType) && board.GetCell(side)!.BaseElement is { } target
                && goals.GetGoalInfo(target.ID, target.GroupGoalID) is not null));
        foreach (var goal in goals.GoalInfos) goal.remainingCount = goal == goals.GoalInfos[0] ? 1 : 0;
        goals.SetMoveCount(2);
        // The group hops after a while instead.
        foreach (var seconds in new[] { 2.5f, 5 })
        {
            visitor.Wait(seconds);
            Assert.Empty(Glowing(visitor));
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>No two equal pieces touch. `isNear`: a star bomb lies beside the last crate.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void No_booster_glows_if_a_power_up_can_win(bool isNear)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(21);
        var (board, goals) = (visitor.Level.Board, visitor.Level.GoalManager);
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 3);
        foreach (var goal in goals.GoalInfos) goal.remainingCount = goal == goals.GoalInfos[0] ? 1 : 0;
        var targets = board.CellsInView.FindAll(cell => cell.BaseElement?.ID == goals.GoalInfos[0].ID).ConvertAll(static cell => cell.Coord);
        var pieces = board.CellsInView.FindAll(static cell => cell.BaseElement is BE_Piece).ConvertAll(static cell => cell.Coord);
        var bomb = pieces.First(piece => isNear == targets.Exists(target => Math.Abs(target.x - piece.x) <= 1 && Math.Abs(target.y - piece.y) <= 1));
        board.ChangeBaseElement(ElementIDs.PowerUpArea, bomb);
        PartPieces(visitor);
        goals.SetMoveCount(2);
        visitor.Wait(2.5f);
        Assert.Equal(isNear, !Glowing(visitor).Any());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The wheel of fortune makes a partner for the candy wheel, and isn't needed if there is one.
    /// A booster that can finish the goals glows instead.</summary>
    [Fact]
    public void The_wheel_of_fortune_glows_for_a_candy_wheel_without_a_partner()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(59);
        var (logic, goals) = (visitor.Level.Logic, visitor.Level.GoalManager);
        foreach (var booster in visitor.Level.BoosterManager.BoosterInfos) booster.count = 0;
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Fortune, 3);
        PartPieces(visitor);
        var place = visitor.Level.Board.CellsInView.First(cell => cell.BaseElement is BE_Piece && cell.CoverElement is null
            && visitor.Level.Board.GetCellInView(cell.Coord.Right()) is { BaseElement: BE_Piece, CoverElement: null }).Coord;
        logic.Boosters.PutPowerUp(ElementIDs.GetPowerUpID_Color(PieceColorType.Green), place);
        goals.SetMoveCount(3);
        visitor.Wait(2.5f);
        Assert.Equal([BoosterIDs.Fortune], Glowing(visitor));
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 3);
        foreach (var missing in new[] { 2, 1 })
        {
            foreach (var goal in goals.GoalInfos) goal.remainingCount = goal.ID == LevelText.FindElementID("Red piece") ? missing : 0;
            visitor.Wait(6);
            Assert.Equal([BoosterIDs.Dart], Glowing(visitor));
        }
        visitor.Level.BoosterManager.SetBoosterCount(BoosterIDs.Dart, 0);
        logic.Boosters.PutPowerUp(ElementIDs.PowerUpArea, place.Right());
        visitor.Wait(6);
        Assert.Empty(Glowing(visitor));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Two boosters would hit equally many pieces: two green ones in a row, or two in a column.
    /// A touch on a piece without a partner is no move.</summary>
    [Fact]
    public void The_same_booster_glows_until_the_next_move()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(21);
        var (board, goals) = (visitor.Level.Board, visitor.Level.GoalManager);
        foreach (var booster in visitor.Level.BoosterManager.BoosterInfos) booster.count = 0;
        foreach (var id in new[] { BoosterIDs.PartyBlower, BoosterIDs.Bowling }) visitor.Level.BoosterManager.SetBoosterCount(id, 3);
        var green = LevelText.FindElementID("Green piece");
        var pieces = board.CellsInView.FindAll(static cell => cell is { BaseElement: BE_Piece, CoverElement: null })
            .ConvertAll(static cell => cell.Coord);
        var colors = Enumerable.Range(1, 4).Where(color => color != green).ToArray();
        foreach (var coord in pieces) board.ChangeBaseElement(colors[(coord.x + 2 * coord.y) % colors.Length], coord);
        var corner = pieces.First(coord => pieces.Contains(coord + new Coord(2, 0)) && pieces.Contains(coord + new Coord(0, 2)));
        foreach (var coord in new[] { corner, corner + new Coord(2, 0), corner + new Coord(0, 2) }) board.ChangeBaseElement(green, coord);
        // Without any pair, the board would be shuffled.
        var pair = pieces.Last(coord => pieces.Contains(coord.Left()));
        board.ChangeBaseElement(board.GetBaseElement(pair.Left())!.ID, pair);
        visitor.Level.Logic.PieceForms.UpdatePieceForm();
        foreach (var goal in goals.GoalInfos) goal.remainingCount = goal.ID == green ? 2 : 0;
        goals.SetMoveCount(4);
        visitor.Wait(2.5f);
        var hint = Glowing(visitor).Single();
        for (var touch = 0; touch < 8; touch++)
        {
            Assert.False(visitor.Level.Logic.InputTouch(board.GetWorldPos(corner)));
            visitor.Wait(2.5f);
            Assert.Equal([hint], Glowing(visitor));
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Changes pieces until no two equal ones touch.</summary>
    static void PartPieces(Visitor visitor)
    {
        var board = visitor.Level.Board;
        foreach (var coord in board.CellsInView.FindAll(static cell => cell.BaseElement is BE_Piece).ConvertAll(static cell => cell.Coord))
            board.ChangeBaseElement(1 + (coord.x + 2 * coord.y) % 4, coord);
        visitor.Level.Logic.PieceForms.UpdatePieceForm();
    }

    static IEnumerable<int> Glowing(Visitor visitor) => visitor.World.Root.FindAll<UIInGameBoosterButton>()
        .Where(static button => button.Node.Find("glow")!.IsActive).Select(static button => button.Data.ID);
}
