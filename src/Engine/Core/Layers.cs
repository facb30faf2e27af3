namespace Engine;

/// <summary>The names of the render layers (bits of the camera masks) and of the sorting layers (drawn one after
/// another), from content/layers.txt.</summary>
public static class Layers
{
    static readonly Lazy<(string[] Render, string[] Sorting)> _names = new(Read);

    /// <summary>Returns the number of a render layer, 0 to 31; -1 if no layer has this name.</summary>
    public static int Find(string name) => Array.IndexOf(_names.Value.Render, name);

    /// <summary>Returns the number of a sorting layer; higher ones are drawn later. -1 if no layer has this name.</summary>
    public static int FindSorting(string name) => Array.IndexOf(_names.Value.Sorting, name);

    public static int MaskOf(params ReadOnlySpan<string> layers)
    {
        var mask = 0;
        foreach (var layer in layers) mask |= 1 << Find(layer);
        return mask;
    }

    /// <summary>Returns the number for layer names in a template. The end of the member's name tells what they are: "...Mask" takes any number of
    /// render layers, "...SortingLayer" a sorting layer, "...Layer" a render layer.
    /// Null for other members, and for a text that names no layer.</summary>
    internal static int? Parse(string member, string text)
    {
        if (member.EndsWith("Mask")) return ParseMask(text.Split(' '));
        var number = member.EndsWith("SortingLayer") ? FindSorting(text) : member.EndsWith("Layer") ? Find(text) : -1;
        return number < 0 ? null : number;
    }

    static int? ParseMask(string[] layers) => Array.TrueForAll(layers, static layer => Find(layer) >= 0) ? MaskOf(layers) : null;

    static (string[], string[]) Read()
    {
        List<string> render = [], sorting = [];
        foreach (var line in File.ReadLines(Content.FileOf("layers.txt")))
        {
            var words = line.Split(' ', 2, StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            if (words is ["render", var layer]) render.Add(layer);
            else if (words is ["sorting", var sorted]) sorting.Add(sorted);
        }
        return ([.. render], [.. sorting]);
    }
}
