using System.Globalization;

namespace Engine;

/// The text of a sound, read line by line: voices, single notes, and music in sections, rows and bars.
sealed class SoundSheet
{
    /// Semitones of the scale that effects climb; it fits the key of every tune.
    static readonly int[] _scale = [0, 2, 4, 7, 9];

    sealed record Row(List<string[]> Bars, bool Inherited);

    readonly List<(double Time, Voice Voice, double[] Pitches, SoundOptions Options)> _hits = [];
    readonly Dictionary<string, Dictionary<string, Row>> _sections = [];
    string[] _loop = [];
    string _section = "";
    Voice? _latest;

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

    /// Seconds in one round of a loop, in whole samples, so that all rounds are the same. 0 for a sound that plays once.
    public double LoopSeconds => _loop.Length == 0 ? 0 : Math.Round(Seconds(Order.Sum(Length) * Beats) * Synth.Rate) / Synth.Rate;

    /// Returns the start of the phrase, of four bars, that is heard at this second, in seconds of the first round.
    public double StartOfPhrase(double seconds)
    {
        var phrase = Seconds(4 * Beats);
        return Math.Round(Math.Floor(seconds % LoopSeconds / phrase) * phrase * Synth.Rate) / Synth.Rate;
    }

    /// Seconds until the last note has died away; infinite for a loop.
    public double Duration => _loop.Length > 0 ? double.PositiveInfinity
        : Notes(0).Max(static note => note.Time + DurationOf(note));

    /// Seconds until a note has died away.
    public static double DurationOf(Note note) => note.Voice.Layers.Max(layer => layer.Options["after"] + Instrument.DurationOf(layer, note));

    double Beats => Options["beats"];
    IEnumerable<Dictionary<string, Row>> Order => (_loop.Length > 0 ? _loop : [.. _sections.Keys]).Select(name => _sections[name]);

    void Read(string line)
    {
        var bars = line.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var words = bars[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        switch (words[0])
        {
            case var player when bars.Length > 1:
                if (player != "chords" && !Voices.ContainsKey(player)) throw new FormatException($"Nobody is called '{player}'.");
                if (!_sections.ContainsKey(_section)) _sections[_section] = [];
                if (!_sections[_section].TryGetValue(player, out var row) || row.Inherited)
                    _sections[_section][player] = row = new([], false);
                row.Bars.AddRange(bars[1..].Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
                break;
            case "sound":
                Options = new(words[1..]);
                break;
            case "voice":
                var basis = words.Length > 3 && words[2] == "=" ? Voices[words[3]] : null;
                _latest = new(new(words[(basis is null ? 2 : 4)..], basis?.Options), [.. basis?.Layers ?? []]);
                Voices[words[1]] = _latest;
                break;
            case "struck" or "plucked" or "tone" or "noise" when _latest is not null:
                _latest.Layers.Add(new(words[0], new(words[1..])));
                break;
            case "section":
                _section = words[1];
                var copied = words.Length > 3 ? _sections[words[3]] : [];
                _sections[_section] = copied.ToDictionary(r => r.Key, r => r.Value with { Inherited = true });
                break;
            case "loop":
                if (Options.Has("peak")) throw new FormatException("A loop needs a gain: it begins before its loudest moment is known.");
                _loop = words[1..];
                break;
            default:
                var voice = Voices[words[1]];
                var pitched = words.Length > 2 && !words[2].Contains('=');
                var pitches = pitched ? words[2].Split(',').Select(SoundOptions.Number).ToArray() : [voice.Options["pitch"]];
                _hits.Add((SoundOptions.Number(words[0]), voice, pitches, new(words[(pitched ? 3 : 2)..])));
                break;
        }
    }

    /// Returns all notes of the sound. Single notes are higher by this many steps of the scale, music is not.
    public List<Note> Notes(int step)
    {
        var notes = new List<Note>();
        foreach (var (time, voice, pitches, options) in _hits)
            for (var i = 0; i < options.Get("times", pitches.Length); i++)
            {
                var (dice, jitter) = (notes.Count, options["jitter"]);
                var pitch = pitches[(jitter > 0 ? (int)((Dice.Roll(dice) + 1) * 1000) : i) % pitches.Length];
                var late = i * options["every"] + jitter * Dice.Roll(dice + 1000);
                var gain = options["gain"] + options["fade"] * i / options.Get("times", pitches.Length);
                notes.Add(new(Math.Max(0, time + late), voice, Climb(pitch, step * (int)options["climb"]),
                    options["long"], gain, options["pan"], dice));
            }

        var bar = 0;
        foreach (var rows in Order)
        {
            foreach (var (player, row) in rows)
                if (player != "chords") Play(Voices[player], row, rows, bar, notes);
            bar += Length(rows);
        }
        return notes;
    }

    static int Length(Dictionary<string, Row> rows) => rows.Values.Max(row => row.Bars.Count);

    /// Adds the notes of a row through its section. A row that is shorter than the section starts again.
    void Play(Voice voice, Row row, Dictionary<string, Row> rows, int firstBar, List<Note> notes)
    {
        var ringing = notes.Count;
        for (var bar = 0; bar < Length(rows); bar++)
            foreach (var (word, from, to) in Steps(row.Bars[bar % row.Bars.Count]))
            {
                var until = Seconds((firstBar + bar + to) * Beats);
                if (word == "-")
                    for (var n = ringing; n < notes.Count; n++) notes[n] = notes[n] with { Length = until - notes[n].Time };
                else
                    ringing = notes.Count;
                if (word is "-" or ".") continue;

                var start = Seconds((firstBar + bar + from) * Beats) + 0.004 * Dice.Roll(ringing);
                var beat = from * Beats;
                var stress = (beat == 0 ? 0.8 : beat % 1 < 0.01 ? 0 : -1.2) + 0.7 * Dice.Roll(ringing + 1000)
                    + 3 * word.Count(c => c == '!') - 4 * word.Count(c => c == '?');
                foreach (var pitch in Pitches(word.TrimEnd('!', '?'), voice, rows, bar, from))
                {
                    var time = Math.Max(0, start) + voice.Options["strum"] * (notes.Count - ringing);
                    notes.Add(new(time, voice, pitch, until - time, stress + (pitch - 66) / 10, 0, notes.Count % 16));
                }
            }
    }

    /// Returns the words of a bar, and where each begins and ends, as parts of the bar. Words share the bar evenly, and a word such as C5_D5 shares
    /// its part once more.
    static IEnumerable<(string Word, double From, double To)> Steps(string[] bar) =>
        from i in Enumerable.Range(0, bar.Length)
        let parts = bar[i].Split('_')
        from j in Enumerable.Range(0, parts.Length)
        select (parts[j], (i + (double)j / parts.Length) / bar.Length, (i + (j + 1.0) / parts.Length) / bar.Length);

    /// Returns the pitches of a word: x is a hit, v and ^ a strum down and up, 1 to 9 a single string, all else are notes by name.
    static IEnumerable<double> Pitches(string word, Voice voice, Dictionary<string, Row> rows, int bar, double place)
    {
        if (word == "x") return [voice.Options["pitch"]];
        if (word is not ("v" or "^") && !char.IsDigit(word[0])) return word.Split('+').Select(SoundOptions.Number);
        var chords = rows["chords"].Bars[bar % rows["chords"].Bars.Count];
        var fingers = Fingers(voice.Options, Chord(chords[(int)(place * chords.Length)]));
        return word switch
        {
            "v" => fingers,
            "^" => Enumerable.Reverse(fingers),
            _ => word.Split('+').Select(digit => fingers[int.Parse(digit, CultureInfo.InvariantCulture) - 1]),
        };
    }

    /// Returns the pitch of each string: the nearest tone of the chord from its open pitch up, preferably one that no other string has yet. On a
    /// ukulele that finds the usual grips; on any instrument the parts move little from chord to chord.
    static double[] Fingers(SoundOptions voice, List<int> chord)
    {
        var free = new List<int>(chord);
        var fingers = new double[voice.Count("strings")];
        for (var i = 0; i < fingers.Length; i++)
        {
            var near = Enumerable.Range((int)voice["strings", i], 6).Where(pitch => chord.Contains(pitch % 12)).ToList();
            var finger = near[Math.Max(0, near.FindIndex(pitch => free.Contains(pitch % 12)))];
            free.Remove(finger % 12);
            fingers[i] = finger;
        }
        return fingers;
    }

    /// Returns the tones of a chord in semitones above C. Knows C, Am, G7, Dm7, Fmaj7, C6 and Am6.
    static List<int> Chord(string name)
    {
        var root = name.Length > 1 && name[1] is '#' or 'b' ? name[..2] : name[..1];
        var kind = name[root.Length..];
        if (!"  m 7 m7 maj7 6 m6 ".Contains($" {kind} ")) throw new FormatException($"'{name}' is no chord.");
        List<int> tones = [0, kind is "m" or "m7" or "m6" ? 3 : 4, 7];
        if (kind.EndsWith('7')) tones.Add(kind == "maj7" ? 11 : 10);
        if (kind.EndsWith('6')) tones.Add(9);
        return [.. tones.Select(tone => ((int)SoundOptions.Number(root + "4") + tone) % 12)];
    }

    static double Climb(double pitch, int steps)
    {
        var octave = Math.Floor(pitch / 12);
        var place = Array.FindLastIndex(_scale, tone => tone <= pitch - 12 * octave);
        var target = place + steps;
        return pitch - _scale[place] + _scale[target % 5] + 12 * (target / 5);
    }

    /// Turns beats into seconds. Swing is where the second half of a beat starts: 0.5 even, 0.67 a shuffle.
    double Seconds(double beats)
    {
        var (whole, part, swing) = (Math.Floor(beats), beats - Math.Floor(beats), Options["swing"]);
        part = part < 0.5 ? part * 2 * swing : swing + (part * 2 - 1) * (1 - swing);
        return (whole + part) * 60 / Options["tempo"];
    }
}
