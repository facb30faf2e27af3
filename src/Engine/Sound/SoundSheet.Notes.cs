using System.Globalization;

namespace Engine;

/// <summary>Turns the lines of a sound into notes.</summary>
sealed partial class SoundSheet
{
    /// <summary>Returns all notes of the sound. Single notes are higher by this many steps of the scale, music is not.</summary>
    public List<Note> Notes(int step)
    {
        var notes = new List<Note>();
        foreach (var (time, voice, pitches, options) in _singleNotes)
            for (var i = 0; i < options.Get("times", pitches.Length); i++)
            {
                var (dice, jitter) = (notes.Count, options["jitter"]);
                var pitch = pitches[(jitter > 0 ? (int)((Dice.Roll(dice) + 1) * 1000) : i) % pitches.Length];
                var late = i * options["every"] + jitter * Dice.Roll(dice + 1000);
                var gain = options["gain"] + options["fade"] * i / options.Get("times", pitches.Length);
                notes.Add(new(Math.Max(0, time + late), voice, Harmony.Climb(pitch, step * (int)options["climb"]),
                    options["long"], gain, options["pan"], dice));
            }

        var bar = 0;
        foreach (var rows in SectionsInOrder)
        {
            foreach (var (player, row) in rows)
                if (player != "chords") Play(Voices[player], row, rows, bar, notes);
            bar += Length(rows);
        }
        return notes;
    }

    static int Length(Dictionary<string, Row> rows) => rows.Values.Max(row => row.Bars.Count);

    /// <summary>Adds the notes of a row through its section. A row that is shorter than the section starts again.</summary>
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

    /// <summary>Returns the words of a bar, and where each begins and ends, as parts of the bar.
    /// Words share the bar evenly, and a word such as C5_D5 shares its part once more.</summary>
    static IEnumerable<(string Word, double From, double To)> Steps(string[] bar) =>
        from i in Enumerable.Range(0, bar.Length)
        let parts = bar[i].Split('_')
        from j in Enumerable.Range(0, parts.Length)
        select (parts[j], (i + (double)j / parts.Length) / bar.Length, (i + (j + 1.0) / parts.Length) / bar.Length);

    /// <summary>Returns the pitches of a word: x is a hit, v and ^ a strum down and up, 1 to 9 a single string, all else are notes by name.</summary>
    static IEnumerable<double> Pitches(string word, Voice voice, Dictionary<string, Row> rows, int bar, double place)
    {
        if (word == "x") return [voice.Options["pitch"]];
        if (word is not ("v" or "^") && !char.IsDigit(word[0])) return word.Split('+').Select(SoundOptions.Number);
        var chords = rows["chords"].Bars[bar % rows["chords"].Bars.Count];
        var strings = Harmony.Strings(voice.Options, Harmony.Chord(chords[(int)(place * chords.Length)]));
        return word switch
        {
            "v" => strings,
            "^" => Enumerable.Reverse(strings),
            _ => word.Split('+').Select(digit => strings[int.Parse(digit, CultureInfo.InvariantCulture) - 1]),
        };
    }

    /// <summary>Turns beats into seconds. Swing is where the second half of a beat starts: 0.5 even, 0.67 a shuffle.</summary>
    double Seconds(double beats)
    {
        var (whole, part, swing) = (Math.Floor(beats), beats - Math.Floor(beats), Options["swing"]);
        part = part < 0.5 ? part * 2 * swing : swing + (part * 2 - 1) * (1 - swing);
        return (whole + part) * 60 / Options["tempo"];
    }
}
