using System.Globalization;

namespace Engine;

/// The "key=value" words of a line. A value is a number or a note, or several with commas between them.
sealed class SoundOptions
{
    const string Known = " after attack band beats bend bright climb damp decay drive duck every fade gain hollow hz"
        + " jitter level long low pan partials peak pitch pluck q ratio reeds release room slide slope soft spread strings strum"
        + " sustain swing tempo times track vibrato wobble ";

    readonly Dictionary<string, double[]> _values;

    public SoundOptions(IEnumerable<string> words, SoundOptions? basis = null)
    {
        _values = basis is null ? [] : new(basis._values);
        foreach (var word in words)
        {
            var parts = word.Split('=');
            if (parts.Length != 2 || !Known.Contains($" {parts[0]} ")) throw new FormatException($"'{word}' is no option.");
            _values[parts[0]] = [.. parts[1].Split(',').Select(Number)];
        }
    }

    public double this[string key, double otherwise, int index = 0] =>
        _values.TryGetValue(key, out var list) ? list[Math.Min(index, list.Length - 1)] : otherwise;

    public bool Has(string key) => _values.ContainsKey(key);
    public int Count(string key) => _values.TryGetValue(key, out var list) ? list.Length : 0;

    /// Reads a number, or the semitones of a note such as C4, F#5 or Bb3.
    public static double Number(string word)
    {
        if (double.TryParse(word, CultureInfo.InvariantCulture, out var number)) return number;
        var tone = "C D EF G A B".IndexOf(word[0]);
        var sharp = word.Length > 2 ? word[1] switch { '#' => 1, 'b' => -1, _ => 99 } : 0;
        if (tone < 0 || word[0] == ' ' || sharp == 99 || !char.IsDigit(word[^1])) throw new FormatException($"'{word}' is no note.");
        return tone + sharp + 12 * (word[^1] - '0' + 1);
    }
}
