namespace Fernwick;

public static class TextExtensions
{
    public static string LowerFirstChar(this string text) => text.Length < 2 ? text : char.ToLowerInvariant(text[0]) + text[1..];

    /// Any of these; an empty one is in no text.
    public static bool Contains(this string text, string[] searched, StringComparison comparison) =>
        Array.Exists(searched, one => one != "" && text.Contains(one, comparison));

    /// Whether it stands in any of them.
    public static bool Contains(this string[] texts, string searched, StringComparison comparison) =>
        Array.Exists(texts, text => text.Contains(searched, comparison));
}
