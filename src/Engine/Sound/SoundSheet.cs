namespace Engine;

/// <summary>The text of a sound, read line by line: voices, single notes, and music in sections, rows and bars.</summary>
sealed partial class SoundSheet
{
    sealed record Row(List<string[]> Bars, bool IsInherited);

    readonly List<(double Time, Voice Voice, double[] Pitches, SoundOptions Options)> _singleNotes = [];
    readonly Dictionary<string, Dictionary<string, Row>> _sections = [];
    string[] _loop = [];
    string _section = "";
    Voice? _lastVoice;

    public Dictionary<string, Voice> Voices { get; }
    public SoundOptions Options { get; private set; } = new([]);

    public SoundSheet(string text, Dictionary<string, Voice> band)
    {
        Voices = new(band);
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i].StartsWith('#') ? "" : lines[i].Split(" #")[0].Trim();
            try
            {
                if (line != "") Read(line);
            }
            catch (Exception e) when (e is FormatException or KeyNotFoundException or IndexOutOfRangeException)
            {
                throw new FormatException($"Line {i + 1}, '{line}': {e.Message}", e);
            }
        }
    }

    /// <summary>Seconds in one round of a loop, in whole samples, so that all rounds are the same. 0 for a sound that plays once.</summary>
    public double LoopSeconds => _loop.Length == 0 ? 0 : Math.Round(Seconds(SectionsInOrder.Sum(Length) * Beats) * Synth.Rate) / Synth.Rate;

    /// <summary>Returns where the phrase begins that is heard at `seconds`, in seconds from the start of the loop. A phrase has four bars.</summary>
    public double StartOfPhrase(double seconds)
    {
        var phrase = Seconds(4 * Beats);
        return Math.Round(Math.Floor(seconds % LoopSeconds / phrase) * phrase * Synth.Rate) / Synth.Rate;
    }

    /// <summary>Seconds until the last note has died away; infinite for a loop.</summary>
    public double Duration => _loop.Length > 0 ? double.PositiveInfinity
        : Notes(0).Max(static note => note.Time + DurationOf(note));

    /// <summary>Seconds until a note has died away.</summary>
    public static double DurationOf(Note note) => note.Voice.Layers.Max(layer => layer.Options["after"] + Instrument.DurationOf(layer, note));

    double Beats => Options["beats"];
    IEnumerable<Dictionary<string, Row>> SectionsInOrder => (_loop.Length > 0 ? _loop : [.. _sections.Keys]).Select(name => _sections[name]);

    void Read(string line)
    {
        var bars = line.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var words = bars[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        switch (words[0])
        {
            case var player when bars.Length > 1:
                if (player != "chords" && !Voices.ContainsKey(player)) throw new FormatException($"Nobody is called '{player}'.");
                if (!_sections.ContainsKey(_section)) _sections[_section] = [];
                if (!_sections[_section].TryGetValue(player, out var row) || row.IsInherited)
                    _sections[_section][player] = row = new([], false);
                row.Bars.AddRange(bars[1..].Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
                break;
            case "sound":
                Options = new(words[1..]);
                break;
            case "voice":
                var basis = words.Length > 3 && words[2] == "=" ? Voices[words[3]] : null;
                _lastVoice = new(new(words[(basis is null ? 2 : 4)..], basis?.Options), [.. basis?.Layers ?? []]);
                Voices[words[1]] = _lastVoice;
                break;
            case "struck" or "plucked" or "tone" or "noise" when _lastVoice is not null:
                _lastVoice.Layers.Add(new(words[0], new(words[1..])));
                break;
            case "section":
                _section = words[1];
                var copied = words.Length > 3 ? _sections[words[3]] : [];
                _sections[_section] = copied.ToDictionary(r => r.Key, r => r.Value with { IsInherited = true });
                break;
            case "loop":
                if (Options.Has("peak")) throw new FormatException("A loop needs a gain: it begins before its loudest moment is known.");
                _loop = words[1..];
                break;
            default:
                var voice = Voices[words[1]];
                var pitched = words.Length > 2 && !words[2].Contains('=');
                var pitches = pitched ? words[2].Split(',').Select(SoundOptions.Number).ToArray() : [voice.Options["pitch"]];
                _singleNotes.Add((SoundOptions.Number(words[0]), voice, pitches, new(words[(pitched ? 3 : 2)..])));
                break;
        }
    }
}
