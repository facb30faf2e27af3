using System.Text.RegularExpressions;

namespace Fernwick;

/// Words that no name may say, however they are written: with blanks, accents, letters said twice, or signs that look like letters.
/// What is bad only as a whole may be part of other words.
public sealed class BadWords
{
    /// Each letter with those that are written like it. Programs without languages of their own can't take accents off.
    static readonly Dictionary<char, char> plain = new[]
    {
        "aàáâãäåāăąǎǟǡǻȁȃȧⱥ", "bƀƃƅɓ", "cçćĉċčƈȼ", "dðďđƌȡɖɗ", "eèéêëēĕėęěǝȅȇȩəɇɛ", "fƒ", "gĝğġģǥǧǵɠ", "hĥħȟ", "iìíîïĩīĭįıǐȉȋɨɩ", "jĵǰɉ",
        "kķĸƙǩ", "lĺļľŀłƚȴ", "nñńņňŉŋƞǹȵɲ", "oòóôõöøōŏőơǒǫǭǿȍȏȫȭȯȱɔɵ", "pƥ", "qɋ", "rŕŗřȑȓɍ", "sśŝşšſșȿ", "tţťŧƫƭțȶʈⱦ",
        "uùúûüũūŭůűųưǔǖǘǚǜȕȗʉ", "vʋ", "wŵ", "yýÿŷƴȳɏ", "zźżžƶȥɀ",
    }.SelectMany(static letters => letters.Skip(1).Select(letter => (letter, letters[0]))).ToDictionary();

    readonly Regex anywhere, asWhole;

    public BadWords(IEnumerable<(string Word, bool IsWhole)> words)
    {
        var patterns = words.ToLookup(static word => word.IsWhole, static word => string.Concat(Simplify(word.Word).Select(PatternOf)));
        anywhere = new(OneOf(patterns[false]));
        asWhole = new($"^[0-9]*{OneOf(patterns[true])}[0-9]*$");
    }

    /// Without words nothing is bad.
    static string OneOf(IEnumerable<string> patterns) => $"(?:{string.Join('|', patterns.DefaultIfEmpty("(?!)"))})";

    public bool AreIn(string name) =>
        anywhere.IsMatch(Simplify(name)) || name.Split(' ').Append(name).Any(part => asWhole.IsMatch(Simplify(part)));

    static string PatternOf(char letter) => letter switch
    {
        'a' => "[a4]+", 'b' => "[b8]+", 'e' => "[e3]+", 'f' => "(?:f|ph)+", 'i' => "[i1]+", 'l' => "[l1]+", 'o' => "[o0]+", 's' => "[s5]+",
        't' => "[t7]+", 'u' => "[uv]+", _ => char.IsAsciiLetter(letter) ? $"{letter}+" : $"{letter}+[0-9]*",
    };

    /// Small letters and digits alone, without accents, and one kind of Japanese letters.
    static string Simplify(string text) => string.Concat(text.ToLowerInvariant().Where(static c => char.IsLetterOrDigit(c) && c != 'ー')
        .Select(static c => c switch
        {
            'ß' => "ss", 'æ' or 'ǽ' or 'ǣ' => "ae", 'œ' => "oe", 'þ' => "th",
            >= 'ァ' and <= 'ヶ' => $"{(char)(c - 'ァ' + 'ぁ')}",
            _ => $"{plain.GetValueOrDefault(c, c)}",
        }));
}
