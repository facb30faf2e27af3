using System.Text;
using SkiaSharp;

namespace Engine.Tests.Drawing;

public class TextLayoutTests
{
    /// <summary>All digits are this wide at size 100.</summary>
    const float Digit = 56.2f;

    static readonly TextFormat _format = new(100, 100, 1.22f, true, TextAlign.Left, VerticalAlign.Top, TextOverflow.Show);

    static TextLayout Arrange(string text, TextFormat format, float width = 0, float height = 0)
    {
        var layout = new TextLayout();
        layout.Read(text, false, 100);
        layout.Arrange(format, new(0, 0, width, height));
        return layout;
    }

    [Theory]
    [InlineData("11 22 33", 5.5f, "11 22|33")]
    [InlineData("11 22    33", 5.5f, "11 22|33")]
    [InlineData("11 22 33", 2, "11|22|33")]
    [InlineData("1 1234567", 4, "1|1234|567")]
    [InlineData("22-a -5", 3.1f, "22-|a -5")]
    [InlineData("11 22 !", 4.7f, "11|22 !")]
    [InlineData("11 h 22 h", 6.5f, "11 h|22 h")]
    [InlineData("11 « 22 »", 5.2f, "11|« 22 »")]
    [InlineData("1\n\n2", 9, "1||2")]
    [InlineData("", 9, "")]
    public void Lines_end_between_words_and_long_words_anywhere(string text, float digits, string expected) =>
        Assert.Equal(expected, Arrange(text, _format, digits * Digit).ToString());

    [Theory]
    [InlineData("11 22 33 44 5", "11 22|33 44 5")]
    [InlineData("11 22 33 44\n5", "11 22 33 44|5")]
    [InlineData("11 222 3333\n1 222 333 444", "11 222 3333|1 222|333 444")]
    [InlineData("1 1 1 1 1 1 1 2 2 2 2 2 2 2 3 3 3 3 3 3 3 4 4 4 4 4 4 4 5", "1 1 1 1 1 1|1 2 2 2 2 2|2 2 3 3 3 3|3 3 3 4 4 4|4 4 4 4 5")]
    public void Lines_of_similar_length_leave_no_word_alone(string text, string expected) =>
        Assert.Equal(expected, Arrange(text, _format with { IsEven = true }, 9.9f * Digit).ToString());

    [Theory]
    [InlineData("持っていくものを選ぼう", 9, "持っていくものを|選ぼう")]
    [InlineData("お花をおとどけします", 7, "お花を|おとどけします")]
    [InlineData("ボーナスタイムは5手です", 10, "ボーナスタイムは|5手です")]
    [InlineData("きのこ：2つ以上でタップ", 8, "きのこ：|2つ以上でタップ")]
    [InlineData("「花火」を2個集めて、夜空へ！", 9, "「花火」を|2個集めて、|夜空へ！")]
    [InlineData("選んで、下さい", 3, "選ん|で、|下さい")]
    public void Japanese_lines_end_with_a_phrase_and_never_before_a_comma(string text, int letters, string expected) =>
        Assert.Equal(expected, Arrange(text, _format, Arrange(new('選', letters), _format).Bounds.Width).ToString());

    [Theory]
    [InlineData("a <b>b</b> <color=#FF0000>c</color>", "a b c")]
    [InlineData("<color=red><b>a</color>b</b><size=50>c</size><size=120%>d", "abcd")]
    [InlineData("a<br>b<link=id>c</link><link=\"id\">d</link>", "a|bcd")]
    [InlineData("a </b> <i>b</i> < c", "a </b> <i>b</i> < c")]
    [InlineData("<color=#XY>a <color=> <size=x> <size=0> <link=> <b", "<color=#XY>a <color=> <size=x> <size=0> <link=> <b")]
    [InlineData("1<2 and 3>2 <<b>c</b>>", "1<2 and 3>2 <c>")]
    public void Valid_tags_are_hidden_and_others_are_shown_as_text(string text, string expected) =>
        Assert.Equal(expected, Arrange(text, _format).ToString());

    [Theory]
    [InlineData(TextOverflow.Show, 5.5f, 1, "11 22|33 44")]
    [InlineData(TextOverflow.Cut, 5.5f, 1, "11 22")]
    [InlineData(TextOverflow.Cut, 5.5f, 2, "11 22|33 44")]
    [InlineData(TextOverflow.Ellipsis, 5.5f, 1, "11 2…")]
    [InlineData(TextOverflow.Ellipsis, 5.5f, 2, "11 22|33 44")]
    [InlineData(TextOverflow.Ellipsis, 3.3f, 1, "11…")]
    public void A_text_without_enough_room_is_cut_as_its_overflow_says(TextOverflow overflow, float digits, int lines, string expected)
    {
        var layout = Arrange("11 22 33 44", _format with { Overflow = overflow }, digits * Digit, lines * 122);
        Assert.Equal(expected, layout.ToString());
    }

    [Theory]
    [InlineData("Choose what to take along, and choose well", 600)]
    [InlineData("Level <size=150%>24</size>\ncleared!", 0)]
    [InlineData("Привет, AVATo", 480)]
    public void A_text_fits_into_its_measured_size_without_shrinking(string text, float width)
    {
        var shrinking = _format with { MinSize = 10 };
        var size = Arrange(text, _format).Measure(shrinking, width);
        var (measured, free) = (Arrange(text, shrinking, size.X, size.Y), Arrange(text, shrinking, width));
        Assert.Equal(100, measured.Size);
        Assert.Equal(free.ToString(), measured.ToString());
        Assert.Equal(size, measured.Bounds.Size);
    }

    [Theory]
    [InlineData("1234", false, 2, 9, 50)]
    [InlineData("1234 56", true, 2, 9, 50)]
    [InlineData("12 34", true, 2, 1, 50)]
    [InlineData("12345678", false, 2, 9, 40)]
    [InlineData("12", true, 2, 1, 100)]
    public void A_text_shrinks_until_it_fits_but_not_below_its_smallest_size(string text, bool wraps, float digits, int lines, float size)
    {
        var layout = Arrange(text, _format with { MinSize = 40, Wraps = wraps }, digits * Digit, lines * 122);
        Assert.Equal(size, layout.Size, 1f);
    }

    [Theory]
    [InlineData(TextAlign.Left, VerticalAlign.Top, 0, 500 - 122)]
    [InlineData(TextAlign.Center, VerticalAlign.Middle, 250 - Digit / 2, 250 - 61)]
    [InlineData(TextAlign.Right, VerticalAlign.Bottom, 500 - Digit, 0)]
    public void A_text_lies_where_it_is_aligned(TextAlign align, VerticalAlign vertical, float x, float y)
    {
        var layout = Arrange("1", _format with { Align = align, VerticalAlign = vertical }, 500, 500);
        Assert.Equal(x, layout.Bounds.X, 0.01f);
        Assert.Equal(y, layout.Bounds.Y, 0.01f);
    }

    [Fact]
    public void Letters_without_a_glyph_come_from_one_font_of_the_system()
    {
        if (SKFontManager.Default.MatchCharacter('Ж') is null) return;
        var own = Font.Of(true);
        var found = Enumerable.Range(0, 8).AsParallel().Select(_ => own.For(new Rune('Ж'))).Distinct().ToList();
        Assert.True(Assert.Single(found).Has(new Rune('Ж')));
        Assert.Same(found[0], own.For(new Rune('Я')));
        Assert.Same(own, own.For(new Rune('ß')));
    }

    [Fact]
    public void Letters_are_drawn_in_their_colours_over_an_outline()
    {
        using var surface = SKSurface.Create(new SKImageInfo(120, 120));
        using var paint = new SKPaint();
        surface.Canvas.Scale(1, -1, 0, 60);
        Arrange("<color=#FF0000>1</color>1", _format, 120, 120).Draw(surface.Canvas, paint, new(new(0, 1, 0), new(0, 0, 1), 0.2f), Color.White,
            false);
        using var pixels = surface.PeekPixels();
        string Row(int from, int to) =>
            string.Concat(Enumerable.Range(from, to - from).Select(x => pixels.GetPixelColor(x, 70))
                .Select(c => c.Red > 250 ? 'r' : c.Green > 250 ? 'g' : c.Blue > 250 ? 'b' : ' ').Distinct().Where(c => c != ' '));
        Assert.Equal("br", Row(0, 56));
        Assert.Equal("bg", Row(60, 120));
    }
}
