using Fernwick;

namespace Game.Tests;

public class EffectTests
{
    static TestBoard Seen(string board, string covers = "") => new(board, covers, isFast: false, hasViews: true);

    /// <summary>The board would stay locked if the animation never gave the signal.</summary>
    [Theory]
    [InlineData(BoosterIDs.Dart)]
    [InlineData(BoosterIDs.PartyBlower)]
    [InlineData(BoosterIDs.Bowling)]
    [InlineData(BoosterIDs.Fortune)]
    public void A_booster_strikes_when_its_animation_says_so(int id)
    {
        using var board = Seen("R G B / G Y R / B R G");
        var before = board.ToString();
        Assert.True(board.Logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(id)!));
        board.Logic.Boosters.StartBoosterAnimation(new(1, 1));
        Assert.Equal(before, board.ToString());
        board.Step(() => !board.Logic.Boosters.IsBoosterPlaying(), "The booster never strikes.");
        Assert.NotEqual(before, board.ToString());
    }

    [Theory]
    [InlineData("R G B / G (-) R / B R G")]
    [InlineData("R G B / G (*) R / B R G")]
    [InlineData("R G B / G (cR) R / B R G")]
    [InlineData("R G B / G (-) | / B R G")]
    [InlineData("R G B / G (-) * / B R G")]
    [InlineData("R G B / G (*) * / B R G")]
    [InlineData("R G B / G (cR) - / B R G")]
    [InlineData("R G B / G (cR) * / B R G")]
    [InlineData("R G B / G (cR) cB / B R G")]
    [InlineData("R R C3 / G (R) S / B G Y", ". . . / . . . / h . .")]
    public void No_effect_is_left_when_the_board_rests(string drawing, string covers = "")
    {
        using var errors = new Errors();
        using var board = Seen(drawing, covers);
        var camera = board.Manager.CameraManager.Camera_Board.Node;
        var place = camera.WorldPosition;
        Assert.True(board.Tap());
        board.Step(120);
        Assert.Equal("", string.Join(", ", board.Manager.EffectParent.Children.ToArray().Select(static effect => effect.Name)));
        Assert.Equal(place, camera.WorldPosition);
        Assert.Empty(errors.Messages);
    }

    /// <summary>A hit that doesn't finish the element shows its effect, too.</summary>
    [Theory]
    [InlineData("G (R) R / Y K B", "flask", 1)]
    [InlineData("G Y (R) R / LL2 _ _ B", "log_lying", 2)]
    public void A_hit_shows_its_effect_at_the_part_that_changes(string drawing, string hit, int column)
    {
        using var board = Seen(drawing);
        Assert.True(board.Tap());
        board.Step(() => Effect() is not null, "Nobody sees it.");
        Assert.Equal(board.Board.GetWorldPos(new(column, 0)), Effect()!.WorldPosition);

        Node? Effect() => Array.Find(board.Manager.EffectParent.Children.ToArray(), child => child.Name == $"Effect/ElementHit/{hit}");
    }

    [Fact]
    public void Puddles_get_an_edge_where_the_puddle_beside_them_has_gone()
    {
        using var board = Seen("G B G / (R) R G / B G B", "p p p / p p . / . . .");
        using var drawnSo = Seen("G B G / R R G / B G B", "p p p / . . . / . . .");
        Assert.NotEqual(TopRow(drawnSo), TopRow(board));
        Assert.True(board.Tap());
        board.Step(60);
        Assert.Equal(TopRow(drawnSo), TopRow(board));

        static string TopRow(TestBoard board) => string.Join(", ", Enumerable.Range(0, 3)
            .SelectMany(x => board.Manager.Board.GetCoverElement(new(x, 2))!.View!.Node.FindAll<Sprite>()).Select(static corner => corner.Picture));
    }

    /// <summary>Each half looks like the cloth that still hangs there.</summary>
    [Theory]
    [InlineData("b . / b . / b .", "banner_mid_cut_bottom, banner_mid_cut_top")]
    [InlineData(". . / b . / b .", "banner_mid_cut_bottom, banner_mid_cut_top")]
    [InlineData("b . / b . / . .", "banner_mid_cut_bottom, banner_bottom_cut")]
    public void Cloth_is_torn_in_two(string covers, string halves)
    {
        using var board = Seen("G B / B (R) / Y R", covers);
        Assert.True(board.Logic.InputTouch(new Coord(1, 1)));
        board.Step(() => Torn().Any(), "Nothing is torn.");
        Assert.Equal(halves, string.Join(", ", Torn().First().Node.FindAll<Sprite>()
            .Where(static half => half.Node.Name is "top" or "bottom").Select(static half => $"{half.Picture}".Split('/')[^1])));

        IEnumerable<StripEffect> Torn() => board.Manager.EffectParent.FindAll<StripEffect>();
    }

    /// <summary>A level may go on after a break with a roof that has taken most of its pieces.</summary>
    [Theory, InlineData(3, "blockers/chimney_low"), InlineData(4, "blockers/chimney_idle")]
    public void A_chimney_shows_from_the_start_that_it_is_almost_full(int pieces, string picture)
    {
        using var board = new TestBoard("G B / B Y / Y R", ". . / ro . / . .", $"sign ro = roof of 2 by 2, remote {pieces}", isFast: false, hasViews: true);
        Assert.Equal(picture, board.Board.GetCoverElement(new(0, 1))!.View!.Node.FindAll<Sprite>()
            .First(static part => part.Node.Name == "chimney").Picture!.Path);
    }

    [Fact]
    public void A_restart_of_a_level_removes_everything_that_still_flies()
    {
        using var board = Seen("G B Y G / (R) R R R / R R R R / G B Y B");
        var (manager, projectiles) = (board.Manager, board.Manager.ProjectileManager);
        var missile = Template.Get("Projectile/SkillMissile").Instantiate(manager.World, manager.ProjectileParent).Require<AProjectile>();
        projectiles.AddProjectile(missile);
        missile.Run(new Projectile_GeneralMissile.Param(new(1, 3), 0));
        board.Step(() => projectiles.GetProjectileCount() == 0, "The missile never arrives.");
        Assert.True(board.Logic.InputTouch(new Coord(0, 2)));
        board.Step(3);

        manager.FreeRestart();
        board.Step();
        Assert.Equal(0, manager.ProjectileParent.Children.Length);
        Assert.Equal(board.Board.Elements.Count, board.Board.Node.FindAll<AElement>().Count());
    }

    [Fact]
    public void Every_effect_that_the_rules_name_has_a_file()
    {
        using var board = new TestBoard("R R / G B");
        var paths = new List<string>
        {
            "Effect/BonusTime/BonusTimeCoin", "Effect/BonusTime/BonusTimeMove", "Effect/ElementDie/PowerUp_Color/Beam",
            "Effect/ElementDie/PowerUp_Color/BeamImpact",
            "Effect/ElementDie/PowerUp_Color/Charge", "Effect/Misc/PowerUpGeneration", "Effect/PrePlayBooster/PutPrePlayBooster",
        };
        foreach (var color in Enum.GetValues<PieceColorType>())
            if (color != PieceColorType.None)
                paths.AddRange($"Effect/ElementDie/PowerUp_Color/Anim_{color}", $"Effect/ElementDie/PowerUp_Color/Burst_{color}");
        foreach (var skill in DataManager.I.GetDatas<SkillData>()) paths.Add($"InGameSkill/{skill.ID}");
        foreach (var path in Resources.Plain.List("Element"))
        {
            if (!int.TryParse(path.Split('_')[^1], out var id) || ElementResManager.GetElementResource(id) is not { } element) continue;
            if (element.GetSpreadStage() > 0) paths.Add($"ElementSpreadAnim/{id}");
        }
        Assert.Equal([], paths.Where(static path => !Resources.Plain.Exists(path)));
    }

    /// <summary>Beam objects are reused, and must forget their old target.</summary>
    [Fact]
    public void A_beam_ends_at_its_own_piece()
    {
        using var board = Seen("R G / B Y");
        foreach (var (start, target) in (ReadOnlySpan<(Coord, Coord)>)[(new(0, 0), new(1, 1)), (new(1, 0), new(1, 0))])
        {
            var node = board.Manager.ShowEffect("Effect/ElementDie/PowerUp_Color/Beam", board.Board.GetWorldPos(start))!;
            node.Require<BeamForPowerUpColor>().Connect(board.Board.GetBaseElement(target)!, static _ => { });
            board.Step(20);
            Assert.Equal(board.Board.GetWorldPos(target), node.ToWorld(node.Find<Line>()!.Points[1]));
            board.Manager.ReturnEffect(node);
            board.Step();
        }
    }

    /// <summary>A chain breaks as a whole, so the candy wheel strikes its first link only.</summary>
    [Fact]
    public void A_piece_that_a_candy_has_chosen_but_not_hit_returns_to_its_place()
    {
        using var board = Seen("G B Y / R R B / Y (cR) G", ". . . / c c . / . . .");
        var piece = board.Board.GetBaseElement(new(1, 1))!;
        Assert.True(board.Tap());
        Assert.Equal((false, piece.Node), (piece.IsDestroyed, piece.View!.Node.Parent));
    }
}
