using System.Text;

namespace Fernwick;

public static class TextExtensions
{
    public static string LowerFirstChar(this string text) => text.Length < 2 ? text : char.ToLowerInvariant(text[0]) + text[1..];

    public static StringBuilder AppendLineFormat(this StringBuilder text, string format, params object?[] arguments) =>
        text.AppendFormat(format, arguments).AppendLine();

    /// <summary>Returns the parent folder, with the separator at its end.</summary>
    public static string GetParentDirPath(this string dirPath)
    {
        var name = Path.GetFileNameWithoutExtension(Path.TrimEndingDirectorySeparator(dirPath));
        return name == "" ? "" : dirPath[..dirPath.LastIndexOf(name, StringComparison.Ordinal)];
    }

    /// <summary>Returns whether the text contains one of the `searched` texts. Empty ones are ignored.</summary>
    public static bool Contains(this string text, string[] searched, StringComparison comparison) =>
        Array.Exists(searched, one => one != "" && text.Contains(one, comparison));

    /// <summary>Returns whether one of the texts contains `searched`.</summary>
    public static bool Contains(this string[] texts, string searched, StringComparison comparison) =>
        Array.Exists(texts, text => text.Contains(searched, comparison));
}
