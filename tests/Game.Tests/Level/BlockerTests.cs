using Fernwick;

namespace Game.Tests;

/// <summary>Effects of one tap on each kind of blocker and cover, with and without pictures.</summary>
public class BlockerTests
{
    static void Play(string board, string covers, string statements, string expected, string expectedCovers, int taps = 1)
    {
        foreach (var isFast in (ReadOnlySpan<bool>)[true, false])
        {
            using var level = new TestBoard(board, covers, statements, isFast, start: new() { impatientInput = false });
            for (var tap = 0; tap < taps; tap++) Assert.True(level.Tap());
            Assert.Equal(expected, level.ToString());
            if (covers != "") Assert.Equal(expectedCovers, level.Covers);
        }
    }

    [Theory]
    // Crates stand, drums fall. Both lose a layer to a match beside them.
    [InlineData("G B Y / (R) R C3 / Y G B", ". . Y / G B C2 / Y G B")]
    [InlineData("G B Y / (R) R C / Y G B", ". . . / G B Y / Y G B")]
    [InlineData("G D2 Y / (R) R G / Y G B", ". . Y / G D G / Y G B")]
    // Only power-ups break stone.
    [InlineData("G B Y / (R) R S / Y G B", ". . Y / G B S / Y G B")]
    [InlineData("G B Y / (-) B S2 / Y G B", ". . Y / G B S / Y G B")]
    [InlineData("G B Y / (-) B S / Y G B", ". . . / G B Y / Y G B")]
    // Firecrackers don't hit fireflies.
    [InlineData("G B Y / (-) B J / Y G B", ". . Y / G B J / Y G B")]
    // A frog that did not fall jumps up.
    [InlineData("Y G B / G B F / (R) R B / Y G B", ". . F / Y G B / G B B / Y G B")]
    [InlineData("Y G B / G B Y / (R) R F / Y G B", ". . . / Y G B / G B Y / Y G B")]
    // A dormouse that wasn't hit pulls its blanket up.
    [InlineData("G B Y / (R) R Z3 / Y G B", ". . Y / G B Z2 / Y G B")]
    [InlineData("G B Y / (R) R C / Y G Z", ". . . / G B Y / Y G Z2")]
    // Eggs are hit by matches of their own colour, or by any power-up.
    [InlineData("G B Y / (R) R eR3 / Y G B", ". . Y / G B eR2 / Y G B")]
    [InlineData("G B Y / (R) R eG / Y G B", ". . Y / G B eG / Y G B")]
    [InlineData("G B Y / (-) B eG / Y G B", ". . . / G B Y / Y G B")]
    // A lamp changes its colour after each move, and goes out by a match of the colour that it shows.
    [InlineData("G B Y / (R) R L / Y G B", ". . . / G B Y / Y G B")]
    [InlineData("G B Y / (R) R L2 / Y G B", ". . Y / G B L3 / Y G B")]
    // A log is sawn off piece by piece.
    [InlineData("G B Y G B / (R) R B G Y / LL4 _ _ _ _", ". . Y G . / G B B G B / LL3 _ _ _ Y")]
    [InlineData("G B Y / (R) R B / Y _ G / G SL Y", ". . Y / G . B / Y . G / G B Y")]
    // Three balloons fly to goals, or to what is in the way.
    [InlineData("G B Y G / (R) R T Y / Y G B S2 / B Y G S2 / S2 Y G Y", ". . . G / G B Y Y / Y G B S / B Y G S / S Y G Y")]
    public void One_tap_changes_each_blocker_by_its_own_rule(string board, string expected) => Play(board, "", "", expected, "");

    [Theory]
    // A flask has four doses. Each colour lights a lamp of the ring; a colour that burns already does nothing.
    [InlineData("Y Y B / G G Y / Y Y B / G G Y / (R) R K", "", 3, ". . B / . . Y / . . B / Y Y Y / G G K")]
    [InlineData("Y Y B / G G Y / Y Y B / G G Y / (R) R K", "", 4, ". . . / . . B / . . Y / . . B / Y Y Y")]
    [InlineData("B B G Y / Y Y B G / G G _ _ / (R) R RA _", "colors R G B Y", 3, ". . G Y / . . B G / . . _ _ / B B RA _")]
    [InlineData("B B G Y / Y Y B G / G G _ _ / (R) R RA _", "colors R G B Y", 4, ". . . . / . . . . / . . G Y / . . B G")]
    // Letters are collected by a match beside them: plain ones by any match, others by their colour.
    [InlineData("G B Y / (R) R A / Y G B", "sign A = plain letter, alphabet A", 1, ". . . / G B Y / Y G B")]
    [InlineData("G B Y / (R) R A / Y G B", "sign A = red letter, alphabet A", 1, ". . . / G B Y / Y G B")]
    [InlineData("G B Y / (R) R A / Y G B", "sign A = green letter, alphabet A", 1, ". . Y / G B 90012 / Y G B")]
    // Cannons are loaded with pieces of their colour, from anywhere, and shoot away what is before them.
    [InlineData("G B / G Y / (R) U / R G", "sign U = cannon (up), remote 2", 1, ". . / . . / G . / G G")]
    [InlineData("G B / G Y / (R) U / R G", "sign U = cannon (up), remote 3", 1, ". B / . Y / G 10021 / G G")]
    [InlineData("G U / G Y / (R) B / R G", "sign U = cannon (down), remote 2", 1, ". . / . . / G . / G .")]
    [InlineData("U B Y C2 / G B Y G / (R) R G Y", "sign U = cannon (right), remote 2", 1, ". . . . / . . Y G / G B G Y")]
    [InlineData("C2 B Y U / G B Y G / (R) R G Y", "sign U = cannon (left), remote 2", 1, ". . . . / . . Y G / G B G Y")]
    // Balloons fly to goals before anything else that is in the way.
    [InlineData("B Y B Y / (R) R T Y / Y B Y S2 / B Y B S2 / G G S2 G", "goal G 3", 1,
        ". . . . / . . B Y / B Y Y Y / Y B B S2 / B Y S2 S2")]
    public void Blockers_with_parameters_or_several_steps_follow_their_rule(string board, string statements, int taps, string expected) =>
        Play(board, "", statements, expected, "", taps);

    /// <summary>Element objects are reused: a new basket must forget what the balloons of an earlier one have hit.</summary>
    [Fact]
    public void Balloons_fly_to_a_blocker_that_earlier_balloons_have_hit()
    {
        using var level = new TestBoard("G B Y G / R G R Y / B Y G C3");
        foreach (var expected in (ReadOnlySpan<string>)["C2", "C", "_"])
        {
            level.Board.ChangeBaseElement(10019, new(0, 0));
            Assert.True(level.Board.BoosterHit(new(0, 0)));
            level.Rest();
            Assert.EndsWith($" {expected}", level.ToString());
        }
    }

    /// <summary>The level sets the order of the cannons, wherever they stand.</summary>
    [Theory]
    [InlineData(1, 2, "3, 5")]
    [InlineData(2, 1, "5, 3")]
    public void Cannons_are_loaded_in_turn(int first, int second, string expected)
    {
        using var level = new TestBoard("G B Y G / U B Y V / (R) R G B",
            statements: $"sign U = cannon (up), remote 5, order {first}\nsign V = cannon (down), remote 5, order {second}");
        level.Tap();
        Assert.Equal(expected, $"{Left(0)}, {Left(3)}");

        int Left(int x) => level.Board.GetBaseElement(new(x, 1))!.GetRemainRemoteGoalCount();
    }

    /// <summary>The second tap breaks a new rope in the same place.</summary>
    [Fact]
    public void Each_rope_comes_down_whole()
    {
        using var level = new TestBoard("G B Y G / (R) R B Y / Y G B G", ". . . . / . . c c / . . . c", "colors R G B Y");
        var rope = level.Board.GetCoverElement(new(2, 1))!.ID;
        for (var tap = 0; tap < 2; tap++)
        {
            level.Tap();
            Assert.Equal(". . . . / . . . . / . . . .", level.Covers);
            foreach (var coord in (Coord[])[new(2, 1), new(3, 1), new(3, 0)]) level.Board.SetCoverElement(rope, coord, 1);
            foreach (var x in (int[])[0, 1]) level.Board.ChangeBaseElement(ElementIDs.PieceRed, new(x, 1));
        }
    }

    /// <summary>The machine stays, and gives a sweet for each hit.</summary>
    [Theory]
    [InlineData("G B Y / (R) R M / Y G B")]
    [InlineData("G B Y / (-) B M / Y G B")]
    public void A_sweets_machine_gives_a_sweet_for_each_hit(string board)
    {
        using var level = new TestBoard(board, statements: "goal sweet 5");
        level.Tap();
        Assert.Equal(". . Y / G B M / Y G B", level.ToString());
        Assert.Equal(4, level.Goals.GoalInfos[0].remainingCount);
    }

    /// <summary>The crate places the elements inside around itself, in a pattern, or throws them anywhere.</summary>
    [Theory]
    [InlineData(ElementGenerateType.Distance, 9)]
    [InlineData(ElementGenerateType.OffsetList, 2)]
    [InlineData(ElementGenerateType.Random, 1)]
    public void A_crate_can_hold_other_elements(ElementGenerateType type, int expected)
    {
        foreach (var isFast in (ReadOnlySpan<bool>)[true, false])
        {
            using var level = new TestBoard("G B Y G / B Y G B / (R) R C G / Y G B Y", isFast: isFast, hasViews: !isFast);
            var stage = ((BE_Common)level.Board.GetBaseElement(new(2, 1))!).GetStageData();
            (stage.elementGenerateType, stage.generateByHitStage_ID, stage.generateByHitStage_ThrownActionName) = (type, 10001, "Toss");
            stage.generateByHitStage_OffsetList = [new(0, 0), new(1, 0)];
            level.Tap();
            Assert.Equal(expected, level.ToString().Count(static sign => sign == 'C'));
            Assert.All(level.Board.Elements,
                element => Assert.Equal((level.Board.GetWorldPos(element.Coord), Vector2.One), (element.Node.WorldPosition, element.Node.Scale)));
        }
    }

    /// <summary>The crate fills the tapped cell while the group is still on its way there.</summary>
    [Fact]
    public void A_power_up_replaces_what_a_crate_has_put_into_its_cell()
    {
        using var level = new TestBoard("G B Y G / R R R G / R (R) C G / Y G B Y", isFast: false, hasViews: true);
        var stage = ((BE_Common)level.Board.GetBaseElement(new(2, 1))!).GetStageData();
        (stage.elementGenerateType, stage.generateByHitStage_ID) = (ElementGenerateType.Distance, 10001);
        level.Tap();
        Assert.True(level.Board.GetBaseElement(new(1, 1))!.IsPowerUp());
        Assert.All(level.Board.Elements, element => Assert.Same(element, level.Board.GetBaseElement(element.Coord)));
    }

    // ---- options that no shipped blocker has, but a new one may

    [Theory]
    [InlineData("G Y _ _ / (R) R RA _", "_ _ _ _ / RA _ RA _")]
    [InlineData("R _ _ / (R) RA _", ". _ _ / . RA _")]
    public void A_large_blocker_grows_only_where_all_of_it_has_room(string board, string expected)
    {
        using var level = new TestBoard(board);
        ((BE_Common)level.Board.Elements.First(static element => element.IsBlocker())).GetStageData().spreadStage = 1;
        level.Tap();
        Assert.Equal(expected, level.ToString());
    }

    [Fact]
    public void A_jumping_frog_does_not_change_places_with_a_large_blocker()
    {
        using var level = new TestBoard("G Y B _ _ / B G Y RA _ / (R) R B F Y");
        ((BE_Common)level.Board.GetBaseElement(new(3, 1))!).GetStageData().falling = true;
        level.Tap();
        Assert.Equal(". . B _ _ / G Y Y RA _ / B G B F Y", level.ToString());
    }

    [Fact]
    public void A_firefly_jar_that_cannot_fall_does_not_delay_the_end_of_a_move()
    {
        using var level = new TestBoard("G J Y / (R) R B");
        ((BE_Common)level.Board.GetBaseElement(new(1, 1))!).GetStageData().falling = false;
        level.Tap();
        Assert.Equal(". J Y / G _ B", level.ToString());
    }

    /// <summary>If the new bombs went off in the same move, they would set off each other for ever.</summary>
    [Fact]
    public void Bombs_from_a_machine_go_off_in_the_next_move_at_the_earliest()
    {
        using var level = new TestBoard("(*) B Y / M * B / B * G", isFast: false);
        var stage = ((BE_Common)level.Board.GetBaseElement(new(0, 1))!).GetStageData();
        (stage.elementGenerateType, stage.generateByHitStage_ID) = (ElementGenerateType.Distance, ElementIDs.PowerUpArea);
        level.Tap();
        Assert.Equal("* * . / M * . / * * .", level.ToString());
    }

    [Theory]
    // A net is removed by a match of its own piece, or by a power-up. Both leave the piece below it.
    [InlineData("G B Y / (R) R B / Y G B", ". . . / . . v / . . .", ". . Y / G B B / Y G B", ". . . / . . v / . . .")]
    [InlineData("G B Y / (R) R B / Y G B", ". . . / . v . / . . .", ". . Y / G B B / Y G B", ". . . / . . . / . . .")]
    [InlineData("G B Y / (-) G B / Y G B", ". . . / . . v / . . .", ". . Y / G B B / Y G B", ". . . / . . . / . . .")]
    [InlineData("G B Y / (R) R B / Y G B", ". . . / . . i3 / . . .", ". . Y / G B B / Y G B", ". . . / . . i2 / . . .")]
    // Honey grows after a move that hits none of it.
    [InlineData("(R) R G Y", ". . . h", ". . G Y", ". . h h")]
    [InlineData("(R) R G Y", ". . h h", ". . G Y", ". . . h")]
    // All connected links of a chain break together.
    [InlineData("G B Y G / (R) R B Y / Y G B G", "c . . . / . . c c / . . . c", ". . Y G / G B B Y / Y G B G", ". . . . / . . . . / . . . .")]
    [InlineData("G B Y G / (R) R B Y / Y G B G", "c . . . / . . c . / . . . c", ". . Y G / G B B Y / Y G B G", ". . . . / . . . . / . . . c")]
    // A puddle shrinks when something is cleared on it.
    [InlineData("G B Y G / (R) R B Y / Y G B G", ". . . . / p p2 p . / . . . .", ". . Y G / G B B Y / Y G B G", ". . . . / . p p . / . . . .")]
    [InlineData("G B Y G / (-) G B Y / Y G B G", ". . . . / p p2 p . / . . . .", ". B Y . / G G B G / Y G B G", ". . . . / . p . . / . . . .")]
    // Hay, banners and films hide their cell until a match beside them pulls them off.
    [InlineData("G B Y G / (R) R B Y / Y G B G", ". . . . / . . y2 y / . . . .", ". . Y G / G B B Y / Y G B G", ". . . . / . . y y / . . . .")]
    [InlineData("G B Y G / (R) R B Y / Y G B G", ". . . . / . . b b / . . . .", ". . Y G / G B B Y / Y G B G", ". . . . / . . . b / . . . .")]
    [InlineData("G B Y G / (R) R B Y / Y G B G", ". . . . / . . fa fb / . . . .", ". . Y G / G B B Y / Y G B G", ". . . . / . . . 100023 / . . . .")]
    // A roof opens after enough hits on its chimney. There may be ice below it.
    [InlineData("G B Y G / Y R G Y / (B) B Y R / Y G B G", ". . . . / . . . . / . . . . / . . ro .", ". . Y G / G B G Y / Y R Y R / Y G B G",
    ". . . . / . . . . / . . i . / . . . .")]
    [InlineData("G B Y G / Y B G Y / (R) R Y R / Y G B G", ". . . . / . . . . / . . . . / . . ro .", ". . Y G / G B G Y / Y B Y R / Y G B G",
    ". . . . / . . . . / . . _ _ / . . 100031 _")]
    public void Each_cover_comes_off_by_its_own_rule(string board, string covers, string expected, string expectedCovers)
    {
        const string Signs = "sign fa = film (start)\nsign fb = film (end)\nsign ro = roof of 2 by 2, remote 2\n";
        Play(board, covers, covers.Contains("ro") ? $"{Signs}covers2\n  . . . .\n  . . . .\n  . . i .\n  . . . ." : Signs, expected, expectedCovers);
    }

    /// <summary>A hidden row lies right above the highest board.</summary>
    [Fact]
    public void Honey_does_not_grow_into_the_hidden_row_above_the_board()
    {
        using var level = new TestBoard("G Y / G Y / G Y / G Y / G Y / G Y / G Y / G Y / G Y / G Y / (R) R",
            "h h / v v / v v / v v / v v / v v / v v / v v / v v / v v / . .");
        Assert.True(level.Tap());
        Assert.DoesNotContain(level.Board.Cells, static cell => cell.Spawn && cell.CoverElement is not null);
    }

    [Theory]
    // Two firecrackers make a cross, a firecracker and a star bomb a broad one, two star bombs the largest square, two candy wheels clear all.
    [InlineData("G B Y G B / Y G B Y G / B Y (-) - Y / Y B G Y B / G Y B G Y", ". . . . . / G B . G B / Y G . Y G / Y B . Y B / G Y . G Y")]
    [InlineData("G B Y G B / Y G B Y G / B Y (-) * Y / Y B G Y B / G Y B G Y", ". . . . . / . . . . . / . . . . . / G . . . B / G . . . Y")]
    [InlineData("G B Y G B Y / Y G B Y G B / B Y G B Y G / (*) * B G Y B / Y B G Y B G / G Y B G Y B / B G Y B G Y / Y B G Y B G",
    ". . . . B Y / . . . . G B / . . . . Y G / . . . . Y B / . . . . B G / . . . . Y B / . . . . G Y / Y B G Y B G")]
    [InlineData("G B Y / B (cR) cG / Y G B", ". . . / . . . / . . .")]
    public void Two_power_ups_that_touch_combine_into_a_stronger_one(string board, string expected) => Play(board, "", "", expected, "");

    /// <summary>The cells of the candy wheel and of its partner become the power-up, too. Firecrackers point in random directions.</summary>
    [Theory]
    [InlineData("G R Y G / Y G B Y / B Y (cR) * / Y B G Y / G Y B G", PowerUpType.Area, true)]
    [InlineData("G R Y G / Y G B Y / B Y (cR) - / Y B G Y / G Y B G", PowerUpType.Line, true)]
    [InlineData("G R Y G / Y G B Y / B Y (cR) - / Y B G Y / G Y B G", PowerUpType.Line, false)]
    public void A_candy_copies_the_power_up_beside_it_to_all_pieces_of_its_colour(string board, PowerUpType expected, bool isFast)
    {
        using var level = new TestBoard(board, isFast: isFast);
        var launched = new List<PowerUpType>();
        level.Logic.PowerUps.OnPowerUpLaunched += powerUp => launched.Add(powerUp.PowerUpType);
        level.Tap();
        Assert.Equal([PowerUpType.Color, expected, expected, expected], launched);
    }

    /// <summary>If the removed blocker were not marked as destroyed, it could still take hits.</summary>
    [Theory]
    [InlineData("G Y / K B")]
    [InlineData("_ _ / RA _")]
    public void A_blocker_that_is_removed_early_is_destroyed(string drawing)
    {
        using var board = new TestBoard(drawing);
        var element = board.Board.GetBaseElement(new(0, 0))!;
        board.Board.DieBaseElement(element);
        Assert.True(element.IsDestroyed);
    }

    /// <summary>The level would hang if a disabled blocker could be crushed.</summary>
    [Theory]
    [InlineData("G Y / K B")]
    [InlineData("_ _ / RA _")]
    public void A_disabled_blocker_cannot_be_crushed(string drawing)
    {
        using var board = new TestBoard(drawing);
        var element = (BE_Common)board.Board.GetBaseElement(new(0, 0))!;
        var snapshot = (SS_BE_Common)element.GetSnapshot();
        snapshot.disabled = true;
        element.SetInfo(snapshot);
        element.Crush(default, PowerUpType.Line, out _);
        Assert.Equal((false, 1), (element.IsDead, element.GetRemainValue()));
    }

    [Fact]
    public void A_slot_for_any_colour_disappears_from_the_ring_when_it_is_hit()
    {
        using var level = new TestBoard("(R) _ _ / R RA _", isFast: false, hasViews: true);
        var ring = (BE_SubStages)level.Board.GetBaseElement(new(1, 0))!;
        var view = (ElementView_SubStages)ring.View!;
        var snapshot = (SS_BE_SubStages)ring.GetSnapshot();
        Assert.NotNull(view.GetRemainColorInfoAt(0));
        snapshot.remainColorTypeList = [PieceColorType.None];
        view.GetRemainColorInfoAt(0)!.colorType = PieceColorType.None;
        ring.SetInfo(snapshot);
        Assert.NotNull(view.GetRemainColorInfoAt(0));
        ring.HitColor(PieceColorType.Red, false);
        Assert.Null(view.GetRemainColorInfoAt(0));
    }

    [Fact]
    public void A_ring_that_is_loaded_from_afar_ignores_the_match_beside_it()
    {
        using var board = new TestBoard("(R) _ _ / R RA _");
        var ring = (BE_SubStages)board.Board.GetBaseElement(new(1, 0))!;
        ring.GetStageData().matchHitType = MatchHitType.Remote;
        board.Tap();
        Assert.Equal(1, ring.GetRemainValue());
    }

    /// <summary>The element object is reused, and was another letter before.</summary>
    [Fact]
    public void A_reused_letter_starts_blank()
    {
        using var board = new TestBoard("A G / G Y", statements: "sign A = plain letter, alphabet B");
        var used = board.Board.GetBaseElement(new(0, 1))!;
        board.Board.DestroyBaseElement(used.Coord);
        board.Step();
        var letter = (BE_Alphabet)board.Board.SetBaseElement(ElementIDs.AlphabetNoColor, new(0, 1))!;
        Assert.Equal((used, AlphabetID.None), (letter, letter.AlphabetID));
    }

    /// <summary>One cannon shoots at another, which loses a piece of its load.</summary>
    [Fact]
    public void A_cannon_that_was_shot_at_shows_what_it_still_needs()
    {
        using var board = new TestBoard("G B / V G / U B / (R) R", statements: "sign U = cannon (up), remote 2\nsign V = cannon (left), remote 9",
            isFast: false, hasViews: true);
        board.Tap();
        var cannon = board.Board.GetBaseElement(new(0, 2))!;
        Assert.Equal((8, "8"), (cannon.GetRemainRemoteGoalCount(), cannon.View!.Node.Find<Text>()!.Value));
    }

    /// <summary>The third hit removes the blocker.</summary>
    [Theory]
    [InlineData(3, "W2", 1)]
    [InlineData(2, "W", 1)]
    [InlineData(1, "W", 0)]
    public void A_jack_in_the_box_throws_a_pie_at_each_hit_but_the_last(int stage, string box, int pies)
    {
        foreach (var isFast in (ReadOnlySpan<bool>)[true, false])
        {
            using var level = new TestBoard($"G B Y G / B Y G B / (R) R W{stage} G / Y G B Y", isFast: isFast, hasViews: !isFast);
            level.Tap();
            var signs = level.ToString().Split(' ');
            Assert.Equal((pies, stage > 1 ? 1 : 0), (signs.Count(static sign => sign == "CP"), signs.Count(sign => sign == box)));
            Assert.All(level.Board.Elements, element => AssertLies(level, element));
        }
    }

    static void AssertLies(TestBoard level, AElement element) =>
        Assert.Equal((level.Board.GetWorldPos(element.Coord), Vector2.One, 0),
            (element.Node.WorldPosition, element.Node.Scale, element.Node.Rotation));

    /// <summary>The letters return to their old places, even if the ring's object was another ring meanwhile.</summary>
    [Fact]
    public void A_ring_keeps_its_letters_when_a_move_is_taken_back()
    {
        using var level = new TestBoard("B B G Y / Y Y B G / G G _ _ / (R) R RA _", statements: "colors R G B Y", isFast: false, hasViews: true);
        var before = Letters();
        level.Tap();
        var board = level.Logic.GetSnapshot();
        for (var times = 0; times < 3; times++)
        {
            level.Logic.SetInfo(board);
            level.Step();
            Assert.Equal(before, Letters());
        }

        // Skip the first letter: the move removes the red one.
        Picture?[] Letters() => [.. level.Board.GetBaseElement(new(2, 0))!.View!.Node.FindAll<Sprite>()
            .Where(static sprite => sprite.Node.Name == "letter").Skip(1).Select(static sprite => sprite.Picture)];
    }

    [Fact]
    public void Unreadable_parameters_of_an_element_are_skipped()
    {
        using var level = new TestBoard("A G / G Y", statements: "sign A = plain letter, alphabet B");
        var letter = (BE_Alphabet)level.Board.GetBaseElement(new(0, 1))!;
        var readable = new EP_Alphabet { alphabetID = AlphabetID.Q }.ToJsonWithTypeHintName();
        Assert.Null(letter.SetParamList(["{", "", "{\"__type\":\"System.Object\"}", readable]));
        Assert.Equal(AlphabetID.Q, letter.AlphabetID);
    }

    /// <summary>`least`, `most`: frames of the flight. No power-up can hit the element during it.</summary>
    [Theory]
    [InlineData("Fling", 11, 14)]
    [InlineData("Toss", 20, 40)]
    public void A_thrown_element_lands_in_its_cell(string way, int least, int most)
    {
        using var level = new TestBoard("G B Y G B / B Y G B Y / G B Y G B", isFast: false, hasViews: true);
        var (pie, frames) = (level.Board.ChangeBaseElement(10032, new(4, 0))!, 0);
        var action = Template.Get($"InGameElementThrownAction/{way}").Instantiate(level.Manager.World).Get<ThrownAction>()!;
        action.Throw(level.Manager, pie, level.Board.GetWorldPos(new(0, 0)), new(0, 0), pie.Coord);
        Assert.True(pie.LockedForPowerUp);
        Assert.Same(action, level.Manager.ThrownActionManager.FindThrownAction(pie.UID));
        for (; action.IsPlaying; frames++) level.Step();
        Assert.InRange(frames, least, most);
        AssertLies(level, pie);
        Assert.False(pie.LockedForPowerUp);
        Assert.Null(level.Manager.ThrownActionManager.FindThrownAction(pie.UID));
    }

    [Fact]
    public void A_pile_shows_as_many_pies_as_are_left()
    {
        using var level = new TestBoard("G B Y / (R) R CP3 / Y G B", isFast: false, hasViews: true);
        Assert.Equal(3, Seen());
        level.Tap();
        Assert.Equal(2, Seen());

        int Seen() => level.Board.GetBaseElement(new(2, 1))!.View!.StageObjects.Count(static part => part.Active);
    }

    [Fact]
    public void A_pile_of_pies_can_jump_without_an_error()
    {
        using var level = new TestBoard("G B Y / G G CP3 / Y G B", isFast: false, hasViews: true);
        using var errors = new Errors();
        Assert.True(level.Board.GetBaseElement(new(2, 1))!.View!.PlayAnim_JumpUp(3));
        level.Step(10);
        Assert.Empty(errors.Messages);
    }
}
