using SkiaSharp;

namespace Engine.Tests.Drawing;

public class TextTests : IDisposable
{
    readonly World _world = new(1);

    public void Dispose() => _world.Dispose();

    [Fact]
    public void The_words_for_a_key_are_looked_up_again_when_the_text_is_switched_on()
    {
        var language = "en";
        _world.Set<TextSource>(key => $"{language}:{key}");
        var text = new Node(_world).Add(new Text { Key = "yes" });
        Assert.Equal("en:yes", text.Value);

        language = "fr";
        text.Node.Active = false;
        text.Node.Active = true;
        Assert.Equal("fr:yes", text.Value);
    }

    [Fact]
    public void Words_set_by_code_stay_when_the_text_is_switched_on_again()
    {
        _world.Set<TextSource>(key => key.ToUpperInvariant());
        var text = new Node(_world).Add(new Text { Key = "yes" });
        text.Value = "no";
        text.Node.Active = false;
        text.Node.Active = true;
        Assert.Equal("no", text.Value);

        text.Key = "yes";
        text.SetNumber(7);
        text.Node.Active = false;
        text.Node.Active = true;
        Assert.Equal("7", text.Value);
    }

    [Theory]
    [InlineData(1250, "0", "1250")]
    [InlineData(1250, "#,0", "1,250")]
    [InlineData(5, "+0;−0", "+5")]
    [InlineData(-3, "'x'0", "-x3")]
    public void Numbers_are_written_by_their_format(long number, string format, string expected)
    {
        var text = new Text();
        text.SetNumber(number, format);
        Assert.Equal(expected, text.Value);
    }

    [Fact]
    public void A_link_is_found_under_its_letters_only()
    {
        var text = new Node(_world).Add(new Text { Value = "<link=\"https://a.example\">here</link> or <link=b>there</link>" });
        var (left, right) = (text.Bounds.X, text.Bounds.Right);
        Assert.Equal("https://a.example", text.FindLink(new(left + 5, 0)));
        Assert.Equal("b", text.FindLink(new(right - 5, 0)));
        Assert.Null(text.FindLink(new(left + 105, 0)));
        Assert.Null(text.FindLink(new(left + 5, 60)));
        Assert.Null(text.FindLink(new(left - 5, 0)));
    }

    [Fact]
    public void A_text_fills_its_rectangle_and_is_centred_without_one()
    {
        var text = new Node(_world).Add(new Text { Value = "abc", Align = TextAlign.Left });
        Assert.Equal(0, text.Bounds.Center.X, 0.01f);

        var rect = text.Node.AddRect();
        rect.Size = new(500, 100);
        Assert.Equal(-250, text.Bounds.X, 0.01f);
        rect.Size = new(300, 100);
        Assert.Equal(-150, text.Bounds.X, 0.01f);
    }

    [Fact]
    public void A_number_that_changes_each_frame_allocates_nothing()
    {
        using var surface = SKSurface.Create(new SKImageInfo(200, 100));
        using var painter = new Painter(null);
        using var look = PixelBudget.Open();
        painter.Begin(surface.Canvas);
        painter.SetPlace(new(1, 0, 0, -1, 100, 50), Color.White, false);
        var text = new Node(_world).Add(new Text { Style = TextStyle.Get("count") });
        var number = 1000;
        void Count()
        {
            text.SetNumber(number++, "#,0");
            text.Draw(painter);
        }

        // Draw some frames first: they make the glyphs of all digits, and the lists that later frames use again.
        for (var i = 0; i < 100; i++) Count();
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++) Count();
        }));
    }
}
