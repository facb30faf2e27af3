namespace Engine.Tests.Motion;

public class CurveTests
{
    [Fact]
    public void Every_ease_starts_at_0_and_ends_at_1_and_out_mirrors_in()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal((0, 1), (new Easing(ease).At(0), new Easing(ease).At(1)));
            if (ease < Ease.InSine || !ease.ToString().StartsWith("In") || ease.ToString().StartsWith("InOut")) continue;
            foreach (var t in (float[])[0.001f, 0.25f, 0.5f, 0.8f, 0.999f])
                Assert.Equal(1 - new Easing(ease).At(1 - t), new Easing(ease + 1).At(t), 4);
            Assert.InRange(new Easing(ease).At(0.001f), -0.01f, 0.05f);
            Assert.Equal(0.5f, new Easing(ease + 2).At(0.5f), 3);
        }
    }

    [Theory]
    [InlineData("InSine", 0.5f, 0.2929f)]
    [InlineData("OutQuad", 0.5f, 0.75f)]
    [InlineData("InOutCubic", 0.25f, 0.0625f)]
    [InlineData("OutBack", 0.5f, 1.0877f)]
    [InlineData("OutBack 3", 0.5f, 1.25f)]
    [InlineData("OutBounce", 0.5f, 0.7656f)]
    [InlineData("OutElastic", 0.05f, 0.6464f)]
    [InlineData("Step", 0.99f, 0)]
    [InlineData("0 0, 0.6 1.04, 1 1", 0.6f, 1.04f)]
    public void Eases_are_written_by_name_or_as_a_curve(string text, float t, float expected) => Assert.Equal(expected, Easing.Parse(text).At(t), 3);

    [Theory]
    [InlineData("0 2, 1 4", -1, 2)]
    [InlineData("0 2, 1 4", 0.25f, 2.3125f)]
    [InlineData("0 2, 1 4", 9, 4)]
    [InlineData("0 0 ~1, 2 2 ~1", 0.5f, 0.5f)]
    [InlineData("0 0 ~4, 1 0 ~-4", 0.5f, 1)]
    [InlineData("0 0, 1 1 ~0~2, 2 3 ~2", 1.5f, 2)]
    [InlineData("0 0, 1 8 Linear", 0.25f, 2)]
    [InlineData("0 0, 1 8 Step, 2 0", 0.9f, 0)]
    [InlineData("0 0, 1 8 OutBack 0, 2 0", 0.5f, 7)]
    [InlineData("0 5", 3, 5)]
    public void A_curve_goes_through_its_keys_and_is_constant_beyond_them(string text, float time, float expected) =>
        Assert.Equal(expected, Curve.Parse(text).At(time), 4);

    [Fact]
    public void A_smooth_curve_never_leaves_the_range_of_its_keys()
    {
        var curve = Curve.Parse("0 0, 0.1 5, 0.2 5.1, 1 1, 1.5 1, 3 -2");
        for (var t = 0f; t < 3; t += 0.01f) Assert.InRange(curve.At(t), -2.001f, 5.101f);
    }

    [Fact]
    public void Curves_can_hold_points_and_colours()
    {
        Assert.Equal(new Vector2(1.5f, 5), (Vector2)Curve.Parse("0 1 0, 1 2 10").ValueAt(0.5f));
        Assert.Equal(new Color(0.5f, 0, 0.5f, 0.5f), Round(Curve.Parse("0 FF0000, 1 0000FF00").ValueAt(0.5f)));
        static Color Round(Color c) => new(MathF.Round(c.R, 3), MathF.Round(c.G, 3), MathF.Round(c.B, 3), MathF.Round(c.A, 3));
    }

    [Theory]
    [InlineData("")]
    [InlineData("0")]
    [InlineData("0 1, 0 2")]
    [InlineData("0 1, 1 two")]
    [InlineData("0 1, 1 2 ~")]
    [InlineData("0 1, 1 2 ~1 Linear")]
    [InlineData("OutBak")]
    [InlineData("3")]
    public void Invalid_curves_are_refused(string text) => Assert.Throws<FormatException>(() => Easing.Parse(text));

    [Fact]
    public void A_path_goes_through_its_points_at_even_speed()
    {
        var path = new CurvedPath(new(0, 0), new(40, 0), new(100, 20), new(100, 90));
        Assert.Equal((new Vector2(0, 0), new Vector2(100, 90)), (path.At(-1), path.At(2)));
        var step = path.Length / 50;
        for (var i = 0; i < 50; i++) Assert.Equal(step, Vector2.Distance(path.At(i / 50f), path.At((i + 1) / 50f)), step * 0.1f);
    }
}
