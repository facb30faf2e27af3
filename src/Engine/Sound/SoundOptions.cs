using System.Globalization;

namespace Engine;

/// <summary>The "key=value" words of a line, which docs/sound.md explains.
/// A value is a number or a note, or several with commas between them.</summary>
sealed class SoundOptions
{
    /// <summary>All options, each with its value for lines that don't set it.</summary>
    static readonly Dictionary<string, double> _defaults = new()
    {
        // sounds
        ["beats"] = 4, ["climb"] = 1, ["drive"] = 0, ["duck"] = 0, ["peak"] = 0, ["swing"] = 0.5, ["tempo"] = 100,
        // single notes
        ["every"] = 0, ["fade"] = 0, ["jitter"] = 0, ["long"] = 0.2, ["times"] = 1,
        // voices
        ["gain"] = 0, ["pan"] = 0, ["pitch"] = 60, ["release"] = 0, ["room"] = -14, ["spread"] = 0, ["strings"] = 60, ["strum"] = 0,
        // all layers
        ["after"] = 0, ["attack"] = 0.004, ["decay"] = 0,
        // struck and plucked layers
        ["damp"] = 0.3, ["hz"] = 1, ["level"] = 0, ["pluck"] = 0.22, ["ratio"] = 1, ["soft"] = 3, ["track"] = 0.5,
        // tones and noises
        ["band"] = 1000, ["bend"] = 0, ["bright"] = 20000, ["hollow"] = 0, ["low"] = 1000, ["partials"] = 1, ["q"] = 0.7, ["reeds"] = 0,
        ["slide"] = 0, ["slope"] = -9, ["sustain"] = 0, ["vibrato"] = 0, ["wobble"] = 0,
    };

    readonly Dictionary<string, double[]> _values;

    public SoundOptions(IEnumerable<string> words, SoundOptions? basis = null)
    {
        _values = basis is null ? [] : new(basis._values);
        foreach (var word in words)
        {
            var parts = word.Split('=');
            if (parts.Length != 2 || !_defaults.ContainsKey(parts[0])) throw new FormatException($"'{word}' is no option.");
            _values[parts[0]] = [.. parts[1].Split(',').Select(Number)];
        }
    }

    /// <summary>The value of an option, or the one at `index` if the option has several. The last value also counts for all higher indexes.</summary>
    public double this[string key, int index = 0] => Get(key, _defaults[key], index);

    /// <summary>Returns the value of an option, or `otherwise` if the line doesn't set it. For options without a fixed default.</summary>
    public double Get(string key, double otherwise, int index = 0) =>
        _values.TryGetValue(key, out var list) ? list[Math.Min(index, list.Length - 1)] : otherwise;

    public bool Has(string key) => _values.ContainsKey(key);
    public int Count(string key) => _values.TryGetValue(key, out var list) ? list.Length : 0;

    /// <summary>Reads a number, or the semitones of a note such as C4, F#5 or Bb3.</summary>
    public static double Number(string word)
    {
        if (double.TryParse(word, CultureInfo.InvariantCulture, out var number)) return number;
        var tone = "C D EF G A B".IndexOf(word[0]);
        var sharp = word.Length > 2 ? word[1] switch { '#' => 1, 'b' => -1, _ => 99 } : 0;
        if (tone < 0 || word[0] == ' ' || sharp == 99 || !char.IsDigit(word[^1])) throw new FormatException($"'{word}' is no note.");
        return tone + sharp + 12 * (word[^1] - '0' + 1);
    }
}
