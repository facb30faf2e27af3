using System.Globalization;

namespace Fernwick;

/// <summary>Words that a developer has typed: a command, and its values.</summary>
public readonly struct CheatLine(string[] words)
{
    public string Command => words[0].ToLowerInvariant();
    public int Count => words.Length;
    public string this[int index] => words[index];

    /// <summary>Returns the word at this index as a number, or null if the word is missing or no number.</summary>
    public int? GetNumber(int index) =>
        index < words.Length && int.TryParse(words[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>Returns the word at this index as a value of the enumeration, by name or number; null if there is no such value.</summary>
    public T? GetEntry<T>(int index, bool ignoreCase = true) where T : struct, Enum =>
        index < words.Length && Enum.TryParse<T>(words[index], ignoreCase, out var entry) && Enum.IsDefined(entry) ? entry : null;

    /// <summary>Returns the word at this index as true or false, or `usual` if the word is missing. Returns null for any other word.</summary>
    public bool? GetSwitch(int index, bool? usual = null) =>
        index >= words.Length ? usual : bool.TryParse(words[index], out var value) ? value : null;
}
