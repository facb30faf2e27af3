using System.Globalization;

namespace Fernwick;

/// <summary>Writes numbers as a language does, and chooses the word that fits a number: "{0:level|levels}", or "{0:once|twice|# times}".</summary>
sealed class LanguageFormat(LanguageID language) : IFormatProvider, ICustomFormatter
{
    public NumberFormatInfo Numbers { get; } = new()
    {
        NumberGroupSeparator = GroupSeparatorOf(language),
        NumberDecimalSeparator = HasPoint(language) ? "." : ",",
    };

    static string GroupSeparatorOf(LanguageID language) => language == LanguageID.French ? "\u00A0" : HasPoint(language) ? "," : ".";
    static bool HasPoint(LanguageID language) => language is LanguageID.English or LanguageID.Korean or LanguageID.Japanese;

    public object? GetFormat(Type? formatType) =>
        formatType == typeof(ICustomFormatter) ? this : formatType == typeof(NumberFormatInfo) ? Numbers : null;

    public string Format(string? format, object? arg, IFormatProvider? formatProvider)
    {
        if (format?.Split('|') is not { Length: > 1 } words) return arg is IFormattable value ? value.ToString(format, Numbers) : $"{arg}";
        var count = Convert.ToInt64(arg, CultureInfo.InvariantCulture);
        return (IsOne(count) ? words[0] : count == 2 ? words[1] : words[^1]).Replace("#", count.ToString(Numbers));
    }

    /// <summary>In French and Portuguese, 0 is singular too.</summary>
    bool IsOne(long count) => count == 1 || count == 0 && language is (LanguageID.French or LanguageID.Portuguese);
}
