using System.Xml.Linq;

namespace Engine;

/// How one kind of text looks, from content/TextStyles.xml. Lengths other than Size are parts of it.
public sealed class TextStyle
{
    static readonly Lazy<Dictionary<string, TextStyle>> styles = new(Read);

    public string Name { get; private init; } = "";
    public bool IsBold { get; private init; }
    public float Size { get; private init; } = 40;
    public Color Color { get; private init; } = Color.White;
    public Color OutlineColor { get; private init; } = Color.Clear;

    /// Width of the stroke behind the letters; half of it shows.
    public float Outline { get; private init; }
    public float LineHeight { get; private init; } = Font.Ascent + Font.Descent;

    /// Whether its texts go on in a new line. Otherwise they shrink when their room is too narrow.
    public bool Wraps { get; private init; }

    public static IEnumerable<TextStyle> All => styles.Value.Values;

    public static bool Exists(string name) => styles.Value.ContainsKey(name);

    /// A missing style is a magenta text and a line in the log.
    public static TextStyle Get(string name)
    {
        if (styles.Value.TryGetValue(name, out var style)) return style;
        Log.Error("Text", $"There is no text style '{name}'.");
        return new() { Name = name, Color = new(1, 0, 1) };
    }

    static Dictionary<string, TextStyle> Read() => XElement.Load(Content.FileOf("TextStyles.xml")).Elements().Select(e => new TextStyle
    {
        Name = (string)e.Attribute("name")!,
        IsBold = (bool?)e.Attribute("bold") ?? false,
        Size = (float)e.Attribute("size")!,
        Color = Color.Parse((string)e.Attribute("color")!),
        OutlineColor = e.Attribute("outlineColor") is { } color ? Color.Parse(color.Value) : Color.Clear,
        Outline = (float?)e.Attribute("outline") ?? 0,
        LineHeight = (float?)e.Attribute("lineHeight") ?? Font.Ascent + Font.Descent,
        Wraps = (bool?)e.Attribute("wrap") ?? false,
    }).ToDictionary(static s => s.Name);

    public override string ToString() => Name;
}
