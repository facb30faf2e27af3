using System.Buffers;
using System.Text;

namespace Fernwick;

/// <summary>The letters that names may have, for the game and for the server: those that the game's own fonts can show.</summary>
public static class NickNames
{
    /// <summary>Letters with accents, kana and kanji. `tools/letters.py` writes this list when it makes the fonts.</summary>
    static readonly SearchValues<char> _furtherLetters = ReadLetters();

    static SearchValues<char> ReadLetters()
    {
        using var list = new StreamReader(typeof(NickNames).Assembly.GetManifestResourceStream("NickNames.txt")!);
        return SearchValues.Create(list.ReadToEnd().ReplaceLineEndings(""));
    }

    /// <summary>True if the name has only letters of the game's languages and digits, and between them blanks, hyphens and apostrophes.</summary>
    public static bool IsPlain(string name) => Trim(name) == name && name.All(IsAllowed);

    public static string Trim(string name) => name.Trim(' ', '-', '\'');

    public static bool IsAllowed(char c) =>
        char.IsAsciiLetterOrDigit(c) || c is ' ' or '-' or '\'' or (>= '가' and <= '힣') || _furtherLetters.Contains(c);

    /// <summary>Returns a typed name in usual letters: Japanese keyboards also write wide and narrow ones, and curved apostrophes. `Normalize` does
    /// nothing in releases for Linux, which have no language data, so wide letters and blanks are replaced here.</summary>
    public static string MakeUsual(string typed) => string.Concat(typed.Normalize(NormalizationForm.FormKC).Select(static c => c switch
    {
        '’' => '\'', '\u3000' => ' ', >= '！' and <= '～' => (char)(c - '！' + '!'), _ => c,
    }));
}
