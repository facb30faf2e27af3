namespace Engine;

/// The look of one kind of text, from content/TextStyles.xml. All other lengths are parts of `Size`.
public sealed class TextStyle
{
    public string Name { get; private init; } = "";
    public bool IsBold { get; private init; }
    public float Size { get; private init; } = 40;
    public Color Color { get; private init; } = Color.White;
    public Color OutlineColor { get; private init; } = Color.Clear;

    /// Width of the stroke behind the letters; half of it shows.
    public float Outline { get; private init; }
    public float LineHeight { get; private init; } = Font.Ascent + Font.Descent;

    /// True if long texts go on in a new line. Others shrink when their room is too narrow.
    public bool Wraps { get; private init; }

    public static IReadOnlyList<TextStyle> All => Resources.Plain.Load<TextStyles>("TextStyles")?.Styles ?? [];

    public static bool Exists(string name) => Find(name) is not null;

    /// Returns the style with this name. If it is missing, the text is magenta, and the log says so.
    public static TextStyle Get(string name)
    {
        if (Find(name) is { } style) return style;
        Log.Error("Text", $"There is no text style '{name}'.");
        return new() { Name = name, Color = new(1, 0, 1) };
    }

    static TextStyle? Find(string name)
    {
        foreach (var style in All) if (style.Name == name) return style;
        return null;
    }

    public override string ToString() => Name;
}

/// The file of all styles.
sealed class TextStyles
{
    public List<TextStyle> Styles { get; private init; } = [];
}
