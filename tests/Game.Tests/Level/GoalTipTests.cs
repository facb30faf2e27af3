using Fernwick;

namespace Game.Tests;

public class GoalTipTests
{
    [Fact]
    public void A_touched_goal_says_what_it_is_until_the_next_touch()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Tap("goal");
        visitor.Until(static () => Visitor.Popup == PopupID.InGameGoalInfoUnitTooltip);
        visitor.Wait(0.3f);
        var tip = visitor.World.Root.Find<UIInGameGoalInfoUnitTooltip>()!.Node;
        Assert.True(visitor.World.FindTag("Goals")!.Rect!.WorldBox.Expand(1).Contains(tip.Rect!.WorldBox.Min), "The board stays free.");
        // The touch that closes the tip is no move.
        var piece = visitor.Level.Board.CellsInView.Find(cell => visitor.Level.Logic.IsValidInputTouch(cell.Coord))!;
        visitor.Tap(visitor.Level.CameraManager.Camera_Board.ToScreen(visitor.Level.Board.GetWorldPos(piece.Coord)));
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.Wait(0.5f);
        Assert.Equal(0, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.TapBoard();
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player touches a pot, a net over a piece without a neighbour, or a basket that isn't a goal.</summary>
    [Theory]
    [InlineData(24, "S", "goal.stone_pot")]
    [InlineData(10, "v", "goal.vine_net")]
    [InlineData(39, "T", "goal.balloon_basket")]
    public void A_tap_in_vain_explains_how_to_win_the_touched_element(int number, string sign, string expected)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(number);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var (board, name) = (visitor.Level.Board, StringDataManager.I.GetString(expected));
        var wanted = board.CellsInView.Find(cell => !visitor.Level.Logic.IsValidInputTouch(cell.Coord)
            && LevelText.SignOf((cell.CoverElement ?? (AElement?)cell.BaseElement)?.ID ?? 0) == sign)!;
        visitor.Tap(visitor.Level.CameraManager.Camera_Board.ToScreen(board.GetWorldPos(wanted.Coord)));
        visitor.Until(static () => Visitor.Popup == PopupID.InGameGoalInfoUnitTooltip);
        Assert.Contains(visitor.World.Root.Find<UIInGameGoalInfoUnitTooltip>()!.Node.FindAll<Text>(), text => text.Value == name);
        // The tip closes by itself, or with the next move.
        if (number == 39) visitor.Until(static () => Visitor.Popup == PopupID.None);
        visitor.TapBoard();
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
    }

    [Fact]
    public void A_tap_on_ice_lights_up_the_groups_that_would_melt_it()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(19);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var (board, camera) = (visitor.Level.Board, visitor.Level.CameraManager.Camera_Board);
        var iced = board.CellsInView.Find(cell => cell.CoverElement?.GetStage() == 1
            && new[] { cell.Coord.Up(), cell.Coord.Down(), cell.Coord.Left(), cell.Coord.Right() }.Any(visitor.Level.Logic.IsValidInputTouch))!;
        visitor.Tap(camera.ToScreen(iced.Pos));
        visitor.Wait(0.1f);
        var lit = visitor.World.Root.FindAll<Passing>(false).Select(effect => board.GetCoord(effect.Node.WorldPosition)).ToList();
        Assert.NotEmpty(lit);
        Assert.All(lit, coord => Assert.True(visitor.Level.Logic.IsValidInputTouch(coord)));

        visitor.Until(() => !visitor.Level.Logic.IsPlayingOrWaiting());
        visitor.Tap(camera.ToScreen(board.GetWorldPos(lit[0])));
        visitor.Until(() => iced.CoverElement is null);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The pot is new at level 5.</summary>
    [Theory, InlineData(6, true), InlineData(24, false)]
    public void After_buying_moves_the_last_goal_is_explained_if_it_is_new(int number, bool isExplained)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(number);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        foreach (var goal in visitor.Level.GoalManager.GoalInfos) goal.remainingCount = goal.ID == LevelText.FindElementID("stone pot") ? 1 : 0;
        visitor.World.Root.Find<UIInGameGoalInfo>()!.ExplainLast();
        visitor.Wait(0.5f);
        Assert.Equal(isExplained ? PopupID.InGameGoalInfoUnitTooltip : PopupID.None, Visitor.Popup);
    }

    [Theory, InlineData(1, true), InlineData(3, false)]
    public void The_last_missing_goal_hops_while_the_player_does_nothing(int missing, bool hops)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(24);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var (pot, board) = (LevelText.FindElementID("stone pot"), visitor.Level.Board);
        foreach (var goal in visitor.Level.GoalManager.GoalInfos) goal.remainingCount = goal.ID == pot ? missing : 0;
        var hopping = new HashSet<int>();
        for (var i = 0; i < 500; i++, visitor.World.Step(1 / 60f))
            hopping.UnionWith(board.Elements.Where(static element => element.View!.Node.Position != default).Select(static element => element.ID));
        Assert.Equal(hops, hopping.Contains(pot));
    }

    /// <summary>A group doesn't hit pots or nets beside it, but breaks crates.</summary>
    [Fact]
    public void Goals_shake_if_the_match_beside_them_cannot_hit_them()
    {
        using var level = new TestBoard("S B C / R R (R) / G B Y", ". . . / . . . / v . .", "goal stone pot all\ngoal vine net all\ngoal crate all",
            isFast: false, hasViews: true);
        AElement[] deaf = [level.Board.GetBaseElement(new(0, 2))!, level.Board.GetCoverElement(new(0, 0))!];
        var shaken = new HashSet<AElement>();
        level.TouchOnce(new(2, 1));
        for (var i = 0; i < 10; i++, level.Step()) shaken.UnionWith(deaf.Where(static element => element.View!.Node.Position != default));
        Assert.Equal(deaf, shaken.OrderBy(element => Array.IndexOf(deaf, element)));
        Assert.DoesNotContain("C", level.ToString());
    }

    /// <summary>After the last move the roof is highlighted, too, as it is in the way of the goal.</summary>
    [Theory]
    [InlineData(false, "Z")]
    [InlineData(true, "Z Z 100031")]
    public void Goals_below_a_roof_are_only_highlighted_after_the_last_move(bool isOver, string expected)
    {
        using var level = new TestBoard("G G Y / G Z Y / Z G B", ". . . / . . . / . r .", "goal dormouse all\nsign r = roof of 2 by 2, remote 2",
            isFast: false, hasViews: true);
        if (isOver) level.Manager.HighlightGoals();
        else level.Manager.HighlightGoal(10007);
        Assert.Equal(expected.Split(' ').Order(), FindRaised(level));
    }

    /// <summary>Players can't plan on a dark board.</summary>
    [Theory]
    [InlineData("G M / Y G", "goal sweet 3", "M")]
    [InlineData("G B / Y G", "goal stone pot 3\nspawn stone pot: chance 30", "")]
    public void A_missing_goal_highlights_its_source_and_without_one_the_board_stays_light(string board, string statements, string expected)
    {
        using var level = new TestBoard(board, statements: statements, isFast: false, hasViews: true);
        level.Manager.HighlightGoals();
        Assert.Equal(expected, string.Join(" ", FindRaised(level)));
        Assert.Equal(expected != "", level.Manager.Node.Child("cover")!.Active);
    }

    static IEnumerable<string> FindRaised(TestBoard level)
    {
        int[] raised = [SortingLayers.HighlightBE, .. SortingLayers.HighlightCEArray];
        return level.Board.Elements
            .Where(element => element.View!.Node.FindAll<Sprite>().Exists(sprite => raised.Contains(sprite.SortingLayer)))
            .Select(static element => LevelText.SignOf(element.ID) ?? $"{element.ID}").Order();
    }
}
