using System.Text.RegularExpressions;

namespace Fernwick;

/// <summary>Finds forbidden words in names, even if they are written with blanks, accents, repeated letters, or digits that look like letters. Words
/// that are forbidden only as a whole may be part of other words.</summary>
public sealed partial class BadWords
{
    /// <summary>Maps each letter of `NickNames` with an accent, or that only looks like another one, to a plain letter. The server has no language
    /// data (`InvariantGlobalization`) that could do this.</summary>
    static readonly Dictionary<char, char> _plain = new[]
    {
        "aàáâãäåāăą", "cçćč匚", "dðđ", "eèéêëēėęě", "gğ", "iìíîïīıİ", "lł", "nñńň", "oòóôõöøōő口", "rř", "sšśşș", "tț丁", "uùúûüūůű凵", "yýÿ",
        "zžźż", "1丨工",
    }.SelectMany(static letters => letters.Skip(1).Select(letter => (letter, letters[0]))).ToDictionary();

    readonly Regex _anywhere, _asWhole;

    public BadWords(IEnumerable<(string Word, bool IsWhole)> words)
    {
        var patterns = words.ToLookup(static word => word.IsWhole, static word => string.Concat(Simplify(word.Word).Select(PatternOf)));
        _anywhere = new(OneOf(patterns[false]));
        _asWhole = new($"^[0-9]*{OneOf(patterns[true])}[0-9]*$");
    }

    /// <summary>`(?!)` matches nothing, so an empty list forbids nothing.</summary>
    static string OneOf(IEnumerable<string> patterns) => $"(?:{string.Join('|', patterns.DefaultIfEmpty("(?!)"))})";

    /// <summary>Returns true if the name contains a forbidden word. Digits may stand for letters, or only hide a word,
    /// so they are also left out.</summary>
    public bool AreIn(string name) =>
        _anywhere.IsMatch(Simplify(name)) || _anywhere.IsMatch(Simplify(string.Concat(name.Where(static c => !char.IsDigit(c)))))
        || name.Split(' ', '-', '\'').Append(name).Any(part => _asWhole.IsMatch(Simplify(part)));

    /// <summary>A small l may stand for an i, but not before a vowel: Vlado is a name.</summary>
    static string PatternOf(char letter) => letter switch
    {
        'a' => "[a4]+", 'b' => "[b8]+", 'e' => "[e3]+", 'f' => "(?:f|ph)+", 'g' => "[g69]+", 'i' => "(?:[i1]+|l+(?![aeiou]))", 'l' => "[l1]+",
        'o' => "[o0]+", 's' => "[s5]+", 't' => "[t7]+", 'u' => "[uv0]+", 'w' => "(?:w|vv)+", 'z' => "[z2]+",
        _ => char.IsAsciiLetter(letter) ? $"{letter}+" : $"{letter}+[0-9]*",
    };

    /// <summary>Returns small letters and digits only, without accents, and with hiragana instead of katakana.</summary>
    static string Simplify(string text) => string.Concat(CapitalInWord().Replace(text, "1").ToLowerInvariant()
        .Where(static c => char.IsLetterOrDigit(c) && c != 'ー').Select(static c => c switch
        {
            'ß' => "ss", 'æ' => "ae", 'œ' => "oe", 'þ' => "th",
            >= 'ァ' and <= 'ヶ' => $"{(char)(c - 'ァ' + 'ぁ')}",
            _ => $"{_plain.GetValueOrDefault(c, c)}",
        }));

    /// <summary>Finds each capital I behind a small letter: it may be an i, or stand for an l. So may the digit 1.</summary>
    [GeneratedRegex(@"(?<=\p{Ll})I")]
    private static partial Regex CapitalInWord();
}
