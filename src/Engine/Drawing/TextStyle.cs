namespace Engine;

/// <summary>The look of one kind of text, from content/TextStyles.xml. All other lengths are parts of `Size`.</summary>
public sealed class TextStyle
{
    public string Name { get; private init; } = "";
    public bool IsBold { get; private init; }
    public float Size { get; private init; } = 40;
    public Color Color { get; private init; } = Color.White;
    public Color OutlineColor { get; private init; } = Color.Clear;

    /// <summary>Width of the stroke behind the letters; half of it shows.</summary>
    public float Outline { get; private init; }
    public float LineHeight { get; private init; } = Font.Ascent + Font.Descent;

    /// <summary>True if long texts go on in a new line. Others shrink when their room is too narrow.</summary>
    public bool Wraps { get; private init; }

    public static IReadOnlyList<TextStyle> All => Resources.Plain.Load<TextStyles>("TextStyles")?.Styles ?? [];

    public static bool Exists(string name) => Find(name) is not null;

    /// <summary>Returns the style with this name. If it is missing, the text is magenta, and the log says so.</summary>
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

/// <summary>The file of all styles.</summary>
sealed class TextStyles
{
    public List<TextStyle> Styles { get; private init; } = [];
}
