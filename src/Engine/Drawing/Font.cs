using System.Collections.Concurrent;
using System.Numerics;
using System.Text;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Shaping = HarfBuzzSharp;

namespace Engine;

/// <summary>A typeface, shared by all worlds and threads. Lengths are in parts of the text size.</summary>
sealed class Font
{
    /// <summary>Size of the cached glyphs; they are scaled when drawn.</summary>
    public const float DrawnSize = 100;

    // Both of the game's main fonts have these values. Lines of other scripts get the same height.
    public const float Ascent = 0.96f, Descent = 0.26f;

    static readonly Lazy<Font> _regular = new(() => Open("FernwickRound-Regular")), _bold = new(() => Open("FernwickRound-Bold"));

    /// <summary>Fonts for letters that the main ones lack. There is no bold Kana: the strokes of the regular one are widened.</summary>
    static readonly Lazy<Font>[] _furtherRegular = [new(() => Open("FernwickHangul-Regular")), new(() => Open("FernwickKana-Regular"))],
        _furtherBold = [new(() => Open("FernwickHangul-Bold")), new(() => Open("FernwickKana-Regular", isWidened: true))];

    static readonly ConcurrentDictionary<(string, int), Font> _systemFonts = new();
    static readonly ThreadLocal<Shaping.Buffer> _buffers = new(() => new Shaping.Buffer());

    readonly SKTypeface _typeface;
    readonly Shaping.Font _shaper;
    readonly float _unit;
    readonly ConcurrentDictionary<int, Font> _substitutes = new();
    readonly ConcurrentDictionary<ushort, SKTextBlob> _glyphs = new();

    Font(SKTypeface typeface, bool isWidened = false)
    {
        _typeface = typeface;
        using var face = new Shaping.Face(typeface.OpenStream(out var index).ToHarfBuzzBlob(), index);
        _shaper = new(face);
        _shaper.SetFunctionsOpenType();
        _unit = 1f / face.UnitsPerEm;
        Drawn = new(typeface, DrawnSize) { Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias,
            Embolden = isWidened };
    }

    public static Font Of(bool isBold) => (isBold ? _bold : _regular).Value;

    public SKFont Drawn { get; }

    static Font Open(string name, bool isWidened = false) =>
        new(SKTypeface.FromFile(Content.FileOf($"Fonts/{name}.ttf"), 0)
            ?? throw new FileNotFoundException($"Fonts/{name}.ttf is missing or no font."), isWidened);

    public bool Has(Rune letter) => _shaper.TryGetNominalGlyph((uint)letter.Value, out _);

    /// <summary>Returns this font, or another one for a letter that it lacks: one of the game's own, or else one of the system.</summary>
    public Font For(Rune letter) => Has(letter) ? this : _substitutes.GetOrAdd(letter.Value, static (code, font) => font.FindSubstitute(code), this);

    internal static bool IsOwn(Rune letter) => _regular.Value.Has(letter) || Array.Exists(_furtherRegular, font => font.Value.Has(letter));

    Font FindSubstitute(int letter)
    {
        foreach (var own in this == _bold.Value ? _furtherBold : _furtherRegular) if (own.Value.Has(new(letter))) return own.Value;
        if (SKFontManager.Default.MatchCharacter(null, _typeface.FontStyle, null, letter) is { } match)
            return _systemFonts.GetOrAdd((match.FamilyName, match.FontWeight), static (_, typeface) => new(typeface), match);
        if (!_substitutes.Values.Contains(this)) Log.Warning("Font", $"No font of this system has U+{letter:X4}, and others may be missing too.");
        return this;
    }

    /// <summary>Turns a part of the text into glyphs. The result is valid until this thread calls `Shape` again.</summary>
    public Shaped Shape(ReadOnlySpan<char> text, int from, int to)
    {
        var buffer = _buffers.Value!;
        buffer.ClearContents();
        buffer.AddUtf16(text, from, to - from);
        buffer.GuessSegmentProperties();
        _shaper.Shape(buffer);
        return new(buffer.GetGlyphInfoSpan(), buffer.GetGlyphPositionSpan(), _unit);
    }

    /// <summary>Returns one glyph, ready to be drawn: for texts that change too often to be cached as a whole.</summary>
    public SKTextBlob Glyph(ushort id) => _glyphs.GetOrAdd(id, static (id, font) =>
    {
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun([id], font.Drawn, [default]);
        return builder.Build()!;
    }, this);

    public readonly ref struct Shaped(ReadOnlySpan<Shaping.GlyphInfo> infos, ReadOnlySpan<Shaping.GlyphPosition> positions, float unit)
    {
        readonly ReadOnlySpan<Shaping.GlyphInfo> _infos = infos;
        readonly ReadOnlySpan<Shaping.GlyphPosition> _positions = positions;

        public int Count => _infos.Length;
        public ushort Id(int i) => (ushort)_infos[i].Codepoint;

        /// <summary>Returns the index in the text of the letter that this glyph shows.</summary>
        public int Source(int i) => (int)_infos[i].Cluster;
        public float Advance(int i) => _positions[i].XAdvance * unit;
        public Vector2 Offset(int i) => new Vector2(_positions[i].XOffset * unit, _positions[i].YOffset * unit);
    }
}
