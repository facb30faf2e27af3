namespace Engine;

/// <summary>Knows the scale of all effects, and the chords of the tunes. Pitches are in semitones; 60 is middle C.</summary>
static class Harmony
{
    /// <summary>Semitones of the scale that effects climb; it fits the key of every tune.</summary>
    static readonly int[] _scale = [0, 2, 4, 7, 9];

    /// <summary>Returns the pitch that lies this many steps of the scale higher.</summary>
    internal static double Climb(double pitch, int steps)
    {
        var octave = Math.Floor(pitch / 12);
        var place = Array.FindLastIndex(_scale, tone => tone <= pitch - 12 * octave);
        var target = place + steps;
        return pitch - _scale[place] + _scale[target % 5] + 12 * (target / 5);
    }

    /// <summary>Returns the pitch of each string: the nearest tone of the chord that is not below the open string, preferably one that no other
    /// string has yet. On a ukulele these are the usual grips. On any instrument, the pitches change little from chord to chord.</summary>
    internal static double[] Strings(SoundOptions voice, List<int> chord)
    {
        var free = new List<int>(chord);
        var pitches = new double[voice.Count("strings")];
        for (var i = 0; i < pitches.Length; i++)
        {
            var near = Enumerable.Range((int)voice["strings", i], 6).Where(pitch => chord.Contains(pitch % 12)).ToList();
            var nearest = near[Math.Max(0, near.FindIndex(pitch => free.Contains(pitch % 12)))];
            free.Remove(nearest % 12);
            pitches[i] = nearest;
        }
        return pitches;
    }

    /// <summary>Returns the tones of a chord in semitones above C. Knows C, Am, G7, Dm7, Fmaj7, C6 and Am6.</summary>
    internal static List<int> Chord(string name)
    {
        var root = name.Length > 1 && name[1] is '#' or 'b' ? name[..2] : name[..1];
        var kind = name[root.Length..];
        if (!"  m 7 m7 maj7 6 m6 ".Contains($" {kind} ")) throw new FormatException($"'{name}' is no chord.");
        List<int> tones = [0, kind is "m" or "m7" or "m6" ? 3 : 4, 7];
        if (kind.EndsWith('7')) tones.Add(kind == "maj7" ? 11 : 10);
        if (kind.EndsWith('6')) tones.Add(9);
        return [.. tones.Select(tone => ((int)SoundOptions.Number(root + "4") + tone) % 12)];
    }
}
