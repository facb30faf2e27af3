using System.Globalization;

namespace Fernwick;

/// What a developer typed, word by word: a command, and what it is given.
public readonly struct CheatLine(string[] words)
{
    public string Command => words[0].ToLowerInvariant();
    public int Count => words.Length;
    public string this[int index] => words[index];

    /// The word at this place as a number, if it is there and is one.
    public int? GetNumber(int index) =>
        index < words.Length && int.TryParse(words[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// An entry of an enumeration by its name or number.
    public T? GetEntry<T>(int index, bool ignoreCase = true) where T : struct, Enum =>
        index < words.Length && Enum.TryParse<T>(words[index], ignoreCase, out var entry) && Enum.IsDefined(entry) ? entry : null;

    /// Left out, it is what the command stands for; none for a word that is neither.
    public bool? GetSwitch(int index, bool? usual = null) =>
        index >= words.Length ? usual : bool.TryParse(words[index], out var value) ? value : null;
}
