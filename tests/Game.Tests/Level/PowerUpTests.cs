using Fernwick;

namespace Game.Tests;

public class PowerUpTests
{
    [Theory]
    // Firecrackers clear their line, star bombs the cells around them, candy wheels a colour.
    [InlineData("G B Y / B (-) G / Y G B", ". . . / G B Y / Y G B")]
    [InlineData("G B Y / B (|) G / Y G B", "G . Y / B . G / Y . B")]
    [InlineData("G B Y G B / B Y G B Y / Y G (*) Y G / G B Y G B / B Y G B Y", "G . . . B / B . . . Y / Y . . . G / G B Y G B / B Y G B Y")]
    [InlineData("G R Y / R (cR) G / Y G R", ". . . / G . Y / Y G G")]
    // One power-up sets off the next.
    [InlineData("G B Y / B Y G / (-) Y |", ". . . / G B . / B Y .")]
    // Two power-ups that touch become one: here a cross.
    [InlineData("G B Y G / B (-) | Y / Y G B G / G B Y B", ". . . . / G . Y G / Y . B G / G . Y B")]
    public void A_power_up_clears_what_it_reaches(string board, string expected)
    {
        using var level = new TestBoard(board);
        Assert.True(level.Tap());
        Assert.Equal(expected, level.ToString());
        Assert.Equal(19, level.Goals.MoveCount);
    }

    static PowerUpType Combine(string board, bool byCount)
    {
        using var level = new TestBoard(board, start: new() { impatientInput = true, combination2 = byCount });
        var type = PowerUpType.None;
        level.Logic.PowerUps.OnResultPowerUpLaunched += launched => type = type == PowerUpType.None ? launched : type;
        level.Tap();
        return type;
    }

    [Theory]
    [InlineData("(-) | G", PowerUpType.Line_Line, PowerUpType.Line_Line)]
    [InlineData("(-) * G", PowerUpType.Area_Line, PowerUpType.Area_Line)]
    [InlineData("(*) * -", PowerUpType.Area_Area, PowerUpType.Area_Area)]
    [InlineData("(cR) * G", PowerUpType.Color_Area, PowerUpType.Color_Area)]
    [InlineData("(-) cR G", PowerUpType.Color_Line, PowerUpType.Color_Line)]
    // The touched power-up joins its strongest partner, or the two strongest ones join.
    [InlineData("(-) * cR", PowerUpType.Color_Line, PowerUpType.Color_Area)]
    [InlineData("(-) cG cR", PowerUpType.Color_Color, PowerUpType.Color_Color)]
    public void Power_ups_that_touch_combine(string board, PowerUpType byTouch, PowerUpType byCount)
    {
        Assert.Equal(byTouch, Combine(board, byCount: false));
        Assert.Equal(byCount, Combine(board, byCount: true));
    }

    /// <summary>Hints use the predicted cells. The test fills the board with crates, and checks which of them are left after the tap.</summary>
    [Theory]
    [InlineData("(-) C"), InlineData("(|) C"), InlineData("(*) C")]
    [InlineData("(-) |"), InlineData("(*) -"), InlineData("(*) *"), InlineData("(cR) *"), InlineData("(cR) cG")]
    public void The_cells_that_a_power_up_will_hit_are_known_before_the_tap(string powerUps)
    {
        var crates = string.Join(" / ", Enumerable.Repeat("C C C C C C C C C", 4));
        using var level = new TestBoard($"{crates} / C C C {powerUps} C C C C / {crates}");
        var before = level.Board.Elements.Where(static element => !element.IsPowerUp()).Select(static crate => (crate.UID, crate.Coord)).ToArray();
        var isHit = level.Logic.PowerUps.FindReach((ABE_PowerUp)level.Board.GetBaseElement(new(3, 4))!)!;
        var expected = before.Where(crate => !isHit(crate.Coord)).ToArray();
        level.Tap();
        Assert.Equal(expected, before.Where(crate => level.Board.GetElement(crate.UID) is not null));
    }

    [Theory]
    // Blockers are counted from the cell in which the firecracker will land. Goals count before all other blockers.
    [InlineData("G Y C / C _ C / Y B G", "goal R 9", LineDirType.Horizontal)]
    [InlineData("C Y C / B _ G / Y S G", "goal R 9", LineDirType.Vertical)]
    [InlineData("G Y Y / C _ C / Y S G", "goal stone pot 1", LineDirType.Vertical)]
    public void A_new_firecracker_points_along_the_line_with_more_blockers(string board, string goals, LineDirType expected)
    {
        using var level = new TestBoard(board, statements: goals);
        DataManager.I.SetTable(DataManager.Key.TryDifficultyData,
            new TryDifficultyData { ID = 7, pieceCount = 4, powerUpLineDirBlockerTarget = Numbers.Permyriad });
        level.Logic.Difficulty.ChangeTryDifficulty(7);
        level.Logic.PowerUps.FixedLineDir = LineDirType.None;
        Assert.All(Enumerable.Range(0, 10), _ => Assert.Equal(expected, level.Logic.PowerUps.GetRandomLineDir(new(1, 2))));
    }

    [Fact]
    public void A_firecracker_that_points_elsewhere_makes_the_next_one_likelier_to_hit()
    {
        using var level = new TestBoard("C Y G / G S B / B S G");
        DataManager.I.SetTable(DataManager.Key.TryDifficultyData, new TryDifficultyData { ID = 7, pieceCount = 4, powerUpLineDirBlockerTarget = 0 });
        level.Logic.Difficulty.ChangeTryDifficulty(7);
        level.Logic.PowerUps.FixedLineDir = LineDirType.None;
        Assert.Equal(LineDirType.Horizontal, level.Logic.PowerUps.GetRandomLineDir(new(1, 2)));
        Assert.Contains(LineDirType.Vertical, Enumerable.Range(0, 50).Select(_ => level.Logic.PowerUps.GetRandomLineDir(new(1, 2))));
    }

    /// <summary>The power-up is there before the first move.</summary>
    [Fact]
    public void A_power_up_to_take_along_starts_in_the_cell_with_the_highest_priority()
    {
        using var level = new TestBoard("G B Y / B Y G / Y G B", statements: "boosters\n  . 1 .\n  . . 2\n  1 . .",
            start: new() { prePlayBoosterInfos = [new() { boosterType = PrePlayBoosterType.Area, count = 1 }] });
        Assert.Equal("G B Y / B Y * / Y G B", level.ToString());
    }

    [Fact]
    public void Power_ups_to_take_along_are_not_placed_in_nets()
    {
        using var level = new TestBoard("G B Y / B Y G / Y G B", "v v v / v . v / v v v",
            start: new() { prePlayBoosterInfos = [new() { boosterType = PrePlayBoosterType.Area, count = 1 }] });
        Assert.Equal("G B Y / B * G / Y G B", level.ToString());
    }

    [Fact]
    public void Power_ups_to_take_along_do_not_touch_each_other()
    {
        using var level = new TestBoard("G B Y / B * G / Y G B",
            start: new() { prePlayBoosterInfos = [new() { boosterType = PrePlayBoosterType.Area, count = 4 }] });
        Assert.Equal("* B * / B * G / * G *", level.ToString());
    }

    [Fact]
    public void Power_ups_to_take_along_do_not_break_large_groups()
    {
        using var level = new TestBoard("G G G / G G G / G B G",
            start: new() { prePlayBoosterInfos = [new() { boosterType = PrePlayBoosterType.Area, count = 1 }] });
        Assert.Equal("G G G / G G G / G * G", level.ToString());
    }

    /// <summary>`areTogether`: true if two of the power-ups lie side by side. A third one then lies at a corner, because only two of three that touch
    /// would be used. Level 15 is hard, and players at level 50 are no newcomers.</summary>
    [Theory, InlineData(2, 14, true), InlineData(3, 14, true), InlineData(3, 15, false), InlineData(3, 50, false)]
    [InlineData(2, 14, false, TimeBasedItemType.PrePlayBoosterArea), InlineData(2, 14, true, TimeBasedItemType.Heart)]
    public void Power_ups_that_a_newcomer_has_paid_for_touch_unless_the_level_is_hard(int count, int level, bool areTogether,
        params TimeBasedItemType[] free)
    {
        PrePlayBoosterInfo[] chosen =
        [
            new() { boosterType = PrePlayBoosterType.Color, count = 1 }, new() { boosterType = PrePlayBoosterType.Area, count = 1 },
            new() { boosterType = PrePlayBoosterType.Line, count = 1 },
        ];
        for (var seed = 1ul; seed <= 20; seed++)
        {
            using var board = new TestBoard(string.Join(" / ", Enumerable.Repeat("G B Y R G B Y", 7)), seed: seed,
                start: new()
                {
                    levelCategoryID = LevelCategory.Main, releaseLevel = level, fileLevelGroupID = 1, fileLevelID = level,
                    prePlayBoosterInfos = [.. chosen.Take(count)], activatedTimeBasedTypes = free,
                });
            var coords = board.Board.CellsInView.FindAll(static cell => cell.BaseElement!.IsPowerUp()).ConvertAll(static cell => cell.Coord);
            Assert.Equal(count, coords.Count);
            Assert.Equal(areTogether ? 1 : 0, coords.Sum(one => coords.Count(one.IsSide)) / 2);
            if (areTogether) Assert.Equal(count - 2, coords.Sum(one => coords.Count(one.IsCorner)) / 2);
        }
    }

    [Theory]
    [InlineData("R G B / G (-) R / B R G")]
    [InlineData("R G B / G (*) R / B R G")]
    [InlineData("R G B / G (cR) R / B R G")]
    [InlineData("R G B / G (cR) cB / B R G")]
    public void After_an_error_in_a_power_up_the_player_can_go_on(string drawing)
    {
        using var errors = new Errors();
        using var board = new TestBoard(drawing, isFast: false);
        Assert.True(board.Logic.InputTouch(new Coord(1, 1)));
        board.Step(() => board.Board.ContainsLock(InGameLogicLockType.DieAction), "It never goes off.");
        foreach (var action in board.Board.Node.FindAll<ABEDA_PowerUp>())
            action.SetOnAddSkillPointTiming(static () => throw new InvalidOperationException());
        board.Rest();
        Assert.Single(errors.Messages);
        Assert.DoesNotContain(board.Board.CellsInView,
            static cell => cell.Locked || cell.LockedForSpawn
            || cell.BaseElement is null or { LockedForFalling: true } or { LockedForPowerUp: true });
        Assert.False(board.Board.ContainsLock(InGameLogicLockType.DoubleCCHit));
    }

    /// <summary>Nets don't keep power-ups apart, ice does.</summary>
    [Theory]
    [InlineData(". .", true)]
    [InlineData("v .", true)]
    [InlineData(". v", true)]
    [InlineData("v v", true)]
    [InlineData(". i", false)]
    public void Power_ups_glow_if_a_touch_combines_them(string covers, bool glows)
    {
        using var level = new TestBoard("(-) * / G B", $"{covers} / . .", isFast: false);
        Assert.Equal(glows, level.Logic.PowerUps.IsBesidePowerUp(new(0, 1)));
        var launched = PowerUpType.None;
        level.Logic.PowerUps.OnResultPowerUpLaunched += type => launched = type;
        Assert.True(level.Tap());
        Assert.Equal((glows ? PowerUpType.Area_Line : PowerUpType.Line, ". . / . ."), (launched, level.Covers));
        Assert.DoesNotContain(level.Board.CellsInView, static cell => cell.BaseElement is null or BE_Dummy);
    }

    [Fact]
    public void A_power_up_in_a_net_goes_off_and_removes_the_net()
    {
        using var level = new TestBoard("(-) - B / G - Y", ". . . / . v .", isFast: false);
        Assert.True(level.Tap());
        Assert.Equal((". . . / . . .", ". . . / . . Y"), (level.Covers, level.ToString()));
    }
}
