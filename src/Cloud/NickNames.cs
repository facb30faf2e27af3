using System.Text;
using System.Text.RegularExpressions;

namespace Fernwick;

/// What a name may be: for the game that asks for it, and for the server that shows it to everybody.
public static class NickNames
{
    /// Letters of all languages that the game speaks, digits, and blanks between them.
    public static bool IsPlain(string name) => name.Trim(' ') == name && name.All(IsLetter);

    public static bool IsLetter(char c) => char.IsAsciiLetterOrDigit(c) || c == ' '
        || char.IsLetter(c) && c is (>= 'À' and <= 'ɏ') or (>= 'ぁ' and <= 'ヿ') or (>= '一' and <= '鿿') or (>= '가' and <= '힣');

    /// Whether the name says the word, however it is written: with blanks, with digits that look like letters, or with letters said twice.
    /// What is bad only as a whole may be part of other words.
    public static bool Says(string name, string word, bool isWhole)
    {
        var pattern = string.Concat(Simplify(word).Select(static letter => $"{letter}+"));
        return isWhole ? name.Split(' ').Append(name).Any(part => Regex.IsMatch(Simplify(part), $"^{pattern}$"))
            : Regex.IsMatch(Simplify(name), pattern);
    }

    /// Small letters alone, without accents. The marks that make か a が stay: they make another letter.
    static string Simplify(string text) => string.Concat(text.ToLowerInvariant().Normalize(NormalizationForm.FormD).Select(static c => c switch
    {
        '0' => 'o', '1' => 'i', '3' => 'e', '4' => 'a', '5' => 's', '7' => 't', '8' => 'b', _ => c,
    }).Where(static c => char.IsLetter(c) || c is '\u3099' or '\u309A'));
}
