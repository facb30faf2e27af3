namespace Engine;

/// <summary>Tells where a line of text may end, in all languages of the game.</summary>
static class LineBreaks
{
    const string Opening = "（「『【〈《", Closing = "、。，．！？：；）」』】〉》…・";

    /// <summary>Returns true for a blank at which a line may end, unlike a no-break space.</summary>
    internal static bool IsBlank(char letter) => letter is ' ' or '\u3000' or '\u200B';

    /// <summary>Returns true if a line may end between these letters.</summary>
    internal static bool IsAllowed(char before, char after)
    {
        // French and German have a blank before these signs.
        if (IsBlank(before) || IsBlank(after)) return !IsBlank(after) && !"!?:;»%$".Contains(after);
        if (before is '-' or '–' or '—') return char.IsLetter(after);
        return (IsKanaOrHan(before) || IsKanaOrHan(after)) && EndsPhrase(before, after);
    }

    /// <summary>Returns true if a Japanese phrase ends between these letters. There are no blanks: phrases begin with a sign or a foreign word and
    /// end in hiragana, which are particles and endings of verbs.</summary>
    static bool EndsPhrase(char before, char after)
    {
        if (CantEnd(before) || CantBegin(after)) return false;
        if (Closing.Contains(before) || Opening.Contains(after) || before == 'を') return true;
        // Never break before 以: it belongs to the number before it, as in 二つ以上 ("two or more").
        return IsHiragana(before) && before is not ('お' or 'ご') && after != '以' && char.IsLetterOrDigit(after) && !IsHiragana(after);
    }

    internal static bool CantEnd(char letter) => Opening.Contains(letter);
    internal static bool CantBegin(char letter) => Closing.Contains(letter) || "ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ".Contains(letter);

    static bool IsHiragana(char letter) => letter is >= '\u3041' and <= '\u309F';

    /// <summary>Returns true for Chinese characters, and for Japanese letters and punctuation.</summary>
    static bool IsKanaOrHan(char letter) =>
        letter is >= '\u3001' and <= '\u30FF' or >= '\u3400' and <= '\u9FFF' or >= '\uFF01' and <= '\uFF60';
}
