using System.Collections.Concurrent;
using System.Numerics;
using System.Text;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Shaping = HarfBuzzSharp;

namespace Engine;

/// A typeface, shared by all worlds and threads. Lengths are in parts of the text size.
sealed class Font
{
    /// Size of the cached glyphs; they are scaled when drawn.
    public const float DrawnSize = 100;

    // Both of the game's main fonts have these values. Lines of other scripts get the same height.
    public const float Ascent = 0.96f, Descent = 0.26f;

    static readonly Lazy<Font> regular = new(() => Open("FernwickRound-Regular")), bold = new(() => Open("FernwickRound-Bold"));

    /// Fonts for letters that the main ones lack. There is no bold Kana: the strokes of the regular one are widened.
    static readonly Lazy<Font>[] furtherRegular = [new(() => Open("FernwickHangul-Regular")), new(() => Open("FernwickKana-Regular"))],
        furtherBold = [new(() => Open("FernwickHangul-Bold")), new(() => Open("FernwickKana-Regular", isWidened: true))];

    static readonly ConcurrentDictionary<(string, int), Font> systemFonts = new();
    static readonly ThreadLocal<Shaping.Buffer> buffers = new(() => new Shaping.Buffer());

    readonly SKTypeface typeface;
    readonly Shaping.Font shaper;
    readonly float unit;
    readonly ConcurrentDictionary<int, Font> substitutes = new();
    readonly ConcurrentDictionary<ushort, SKTextBlob> glyphs = new();

    Font(SKTypeface typeface, bool isWidened = false)
    {
        this.typeface = typeface;
        using var face = new Shaping.Face(typeface.OpenStream(out var index).ToHarfBuzzBlob(), index);
        shaper = new(face);
        shaper.SetFunctionsOpenType();
        unit = 1f / face.UnitsPerEm;
        Drawn = new(typeface, DrawnSize) { Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias,
            Embolden = isWidened };
    }

    public static Font Of(bool isBold) => (isBold ? bold : regular).Value;

    public SKFont Drawn { get; }

    static Font Open(string name, bool isWidened = false) =>
        new(SKTypeface.FromFile(Content.FileOf($"Fonts/{name}.ttf"), 0)
            ?? throw new FileNotFoundException($"Fonts/{name}.ttf is missing or no font."), isWidened);

    public bool Has(Rune letter) => shaper.TryGetNominalGlyph((uint)letter.Value, out _);

    /// Returns this font, or another one for a letter that it lacks: one of the game's own, or else one of the system.
    public Font For(Rune letter) => Has(letter) ? this : substitutes.GetOrAdd(letter.Value, static (code, font) => font.FindSubstitute(code), this);

    internal static bool IsOwn(Rune letter) => regular.Value.Has(letter) || Array.Exists(furtherRegular, font => font.Value.Has(letter));

    Font FindSubstitute(int letter)
    {
        foreach (var own in this == bold.Value ? furtherBold : furtherRegular) if (own.Value.Has(new(letter))) return own.Value;
        if (SKFontManager.Default.MatchCharacter(null, typeface.FontStyle, null, letter) is { } match)
            return systemFonts.GetOrAdd((match.FamilyName, match.FontWeight), static (_, typeface) => new(typeface), match);
        if (!substitutes.Values.Contains(this)) Log.Warning("Font", $"No font of this system has U+{letter:X4}, and others may be missing too.");
        return this;
    }

    /// Turns a part of the text into glyphs. The result is valid until this thread calls `Shape` again.
    public Shaped Shape(ReadOnlySpan<char> text, int from, int to)
    {
        var buffer = buffers.Value!;
        buffer.ClearContents();
        buffer.AddUtf16(text, from, to - from);
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer);
        return new(buffer.GetGlyphInfoSpan(), buffer.GetGlyphPositionSpan(), unit);
    }

    /// Returns one glyph, ready to be drawn: for texts that change too often to be cached as a whole.
    public SKTextBlob Glyph(ushort id) => glyphs.GetOrAdd(id, static (id, font) =>
    {
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun([id], font.Drawn, [default]);
        return builder.Build()!;
    }, this);

    public readonly ref struct Shaped(ReadOnlySpan<Shaping.GlyphInfo> infos, ReadOnlySpan<Shaping.GlyphPosition> positions, float unit)
    {
        readonly ReadOnlySpan<Shaping.GlyphInfo> infos = infos;
        readonly ReadOnlySpan<Shaping.GlyphPosition> positions = positions;

        public int Count => infos.Length;
        public ushort Id(int i) => (ushort)infos[i].Codepoint;

        /// Returns the index in the text of the letter that this glyph shows.
        public int Source(int i) => (int)infos[i].Cluster;
        public float Advance(int i) => positions[i].XAdvance * unit;
        public Vector2 Offset(int i) => new Vector2(positions[i].XOffset * unit, positions[i].YOffset * unit);
    }
}
