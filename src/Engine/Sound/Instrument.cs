using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>Renders the layers of notes, one after another into the same buffer.</summary>
sealed class Instrument(int longest) : IDisposable
{
    const int Rate = Synth.Rate, Cycle = 2048;

    /// <summary>Defaults of struck and plucked layers, in seconds.</summary>
    const double RungAttack = 0.0015, RungDecay = 1;

    readonly Tape<float> _buffer = new(longest);
    readonly float[] _wave = new float[Cycle + 1];

    public static double Level(double db) => Math.Pow(10, db / 20);

    public void Dispose() => _buffer.Dispose();

    public Span<float> Play(VoiceLayer layer, Note note)
    {
        var options = layer.Options;
        var (hz, release, seconds) = (Pitch(note), Release(layer, note), DurationOf(layer, note));
        var sound = TakeBuffer(seconds);
        if (layer.IsRung)
        {
            var softer = Math.Min(0, note.Gain) * 0.08;
            foreach (var (pitch, level, fall) in Partials(layer, hz))
                AddSine(sound, pitch, fall, level + softer * Math.Max(0, Math.Log2(pitch / hz)));
            FadeIn(sound, options.Get("attack", RungAttack));
            if (release > 0) FadeOut(sound, note.Length, release);
            return sound;
        }

        if (layer.Kind == "tone") AddTone(sound, options, hz, seconds);
        else MakeNoise(sound, options, hz, seconds, ((int)note.Pitch * 31 + note.Take) * 1000003);
        var (wobble, depth) = (Math.Tau * options["wobble"] / Rate, options["wobble", 1] / 2);
        for (var i = 0; depth > 0 && i < sound.Length; i++) sound[i] *= (float)(1 - depth + depth * Math.Cos(wobble * i));
        var (attack, decay) = (options["attack"], options["decay"]);
        FadeIn(sound, attack);
        if (decay > 0) FadeOut(sound, attack, decay, layer.IsHeld ? Level(options["sustain"]) : 0);
        if (layer.IsHeld) FadeOut(sound, note.Length, release);
        return sound;
    }

    /// <summary>Seconds until a layer of a note has died away.</summary>
    public static double DurationOf(VoiceLayer layer, Note note)
    {
        var release = Release(layer, note);
        if (layer.IsHeld) return note.Length + release;
        if (!layer.IsRung) return layer.Options["attack"] + layer.Options["decay"] * 1.2;
        var ring = Partials(layer, Pitch(note)).Max(p => p.Decay) * 1.2;
        return release > 0 ? Math.Min(ring, note.Length + release) : ring;
    }

    static double Pitch(Note note) => 440 * Math.Pow(2, (note.Pitch - 69) / 12);

    /// <summary>Returns the seconds in which a layer fades after the end of its note.
    /// Can be 0 for struck and plucked layers: these ring on until they have died away.</summary>
    static double Release(VoiceLayer layer, Note note)
    {
        var release = layer.Options.Get("release", note.Voice.Options["release"]);
        return release == 0 && !layer.IsRung ? 0.06 : release;
    }

    Span<float> TakeBuffer(double seconds)
    {
        var sound = _buffer.Samples[..(Math.Min((int)(seconds * Rate) + 8, longest) & ~7)];
        sound.Clear();
        return sound;
    }

    static IEnumerable<(double Hz, double Level, double Decay)> Partials(VoiceLayer layer, double hz) =>
        layer.Kind == "struck" ? Struck(layer.Options, hz) : Plucked(layer.Options, hz);

    /// <summary>Returns the partials of something struck: a bar, a tongue, a coin, a block of wood.</summary>
    static IEnumerable<(double Hz, double Level, double Decay)> Struck(SoundOptions options, double hz)
    {
        var shorter = Math.Pow(440 / hz, options["track"]);
        for (var i = 0; i < options.Count("ratio"); i++)
            yield return (hz * options["ratio", i], options["level", i], options.Get("decay", RungDecay, i) * shorter);
        for (var i = 0; i < options.Count("hz"); i++)
            yield return (options["hz", i], options["level", i], options.Get("decay", RungDecay, i));
    }

    /// <summary>Returns the partials of a plucked string. Partials that don't move the string where the finger plucks are weak,
    /// and higher ones are shorter.</summary>
    static IEnumerable<(double Hz, double Level, double Decay)> Plucked(SoundOptions options, double hz)
    {
        var longest = options.Get("decay", RungDecay) * Math.Pow(440 / hz, options["track"]);
        for (var n = 1; n <= 28 && n * hz < 9000; n++)
        {
            var pitch = n * hz * Math.Sqrt(1 + 0.0001 * n * n);
            var level = 20 * Math.Log10(Math.Abs(Math.Sin(n * Math.PI * options["pluck"])) / n + 1e-4);
            yield return (pitch, level - options["soft"] * Math.Log2(n), longest / (1 + options["damp"] * (n - 1)));
        }
    }

    /// <summary>Adds a sine that dies away by 60 dB within `decay` seconds.
    /// Computes eight samples at a time, and only as long as it can be heard.</summary>
    static void AddSine(Span<float> sound, double hz, double decay, double level)
    {
        var audible = Math.Min(sound.Length, decay * (85 + level) / 60 * Rate);
        if (hz > 16000 || audible < 8) return;
        var turn = Complex.FromPolarCoordinates(Math.Pow(10, -3 / (decay * Rate)), Math.Tau * hz / Rate);
        Span<float> x = stackalloc float[8], y = stackalloc float[8];
        var (point, leap) = (new Complex(Level(level), 0), Complex.One);
        for (var i = 0; i < 8; i++, point *= turn, leap *= turn) (x[i], y[i]) = ((float)point.Real, (float)point.Imaginary);

        var (cos, sin) = (Vector256.Create<float>(x), Vector256.Create<float>(y));
        var (leapCos, leapSin) = (Vector256.Create((float)leap.Real), Vector256.Create((float)leap.Imaginary));
        foreach (ref var eight in MemoryMarshal.Cast<float, Vector256<float>>(sound[..((int)audible & ~7)]))
        {
            eight += sin;
            (cos, sin) = (cos * leapCos - sin * leapSin, cos * leapSin + sin * leapCos);
        }
    }

    /// <summary>Adds a held tone: reeds, whistles, drops, glides. One cycle of the wave is computed from the partials,
    /// and then read at the speed of the pitch.</summary>
    void AddTone(Span<float> sound, SoundOptions options, double hz, double seconds)
    {
        var highest = hz * Math.Pow(2, Math.Max(0, Math.Max(options["bend"], options["slide"])) / 12);
        Array.Clear(_wave);
        for (var n = 1; n == 1 || n <= options["partials"] && n * highest < 14000; n++)
        {
            var level = options["slope"] * Math.Log2(n) - (n % 2 == 0 ? options["hollow"] : 0);
            var dull = n * hz / options["bright"];
            AddSine(_wave.AsSpan(0, Cycle), (double)n * Rate / Cycle, 1e6, level - 20 * Math.Log10(1 + dull * dull));
        }
        _wave[Cycle] = _wave[0];

        for (var reed = 0; reed < Math.Max(1, options.Count("reeds")); reed++)
        {
            var share = reed == 0 ? 1 : 0.35f;
            var tuned = hz * Math.Pow(2, options["reeds", reed] / 1200);
            uint phase = 0, pace = 0;
            for (var i = 0; i < sound.Length; i++)
            {
                if (i % 16 == 0) pace = (uint)(tuned * Glide(options, i, seconds) / Rate * uint.MaxValue);
                var at = phase >> 21;
                sound[i] += share * (_wave[at] + (_wave[at + 1] - _wave[at]) * (int)(phase & 0x1FFFFF) / 0x200000);
                phase += pace;
            }
        }
    }

    /// <summary>Makes noise through two equal filters: breath, brushes, splashes.
    /// It is as loud through a narrow filter as through a wide one.</summary>
    static void MakeNoise(Span<float> sound, SoundOptions options, double hz, double seconds, int seed)
    {
        var kind = options.Has("low") ? "low" : "band";
        var centre = options.Has("ratio") ? hz * options["ratio"] : options[kind];
        var damping = 1 / options["q"];
        var loudness = (float)Math.Sqrt(Rate / 2 / Math.Min(centre * damping, Rate / 2));
        double band1 = 0, low1 = 0, band2 = 0, low2 = 0, g = 0, h = 0;
        for (var i = 0; i < sound.Length; i++)
        {
            if (i % 16 == 0)
            {
                g = Math.Tan(Math.PI * Math.Min(0.4, centre * Glide(options, i, seconds) / Rate));
                h = 1 / (1 + g * (g + damping));
            }
            sound[i] = (float)Pass(Pass(Dice.Roll(seed + i), ref band1, ref low1), ref band2, ref low2) * loudness;
        }

        double Pass(double input, ref double band, ref double low)
        {
            var middle = g * (input - (g + damping) * band - low) * h + band;
            var deep = g * middle + low;
            band = 2 * middle - band;
            low = 2 * deep - low;
            return kind == "low" ? deep : middle * damping;
        }
    }

    /// <summary>Returns the factor by which the pitch differs from the written one:
    /// `bend` fades away, `slide` goes on to the end, `vibrato` sets in late.</summary>
    static double Glide(SoundOptions options, int sample, double seconds)
    {
        var (time, semitones) = ((double)sample / Rate, 0.0);
        if (options.Has("bend")) semitones += options["bend"] * Math.Exp(-3 * time / options["bend", 1]);
        if (options.Has("slide")) semitones += options["slide"] * time / seconds;
        if (options.Has("vibrato"))
            semitones += options["vibrato", 1] * Math.Min(1, time * 2) * Math.Sin(Math.Tau * options["vibrato"] * time);
        return semitones == 0 ? 1 : Math.Pow(2, semitones / 12);
    }

    static void FadeIn(Span<float> sound, double seconds)
    {
        var length = Math.Min(sound.Length, (int)(seconds * Rate) + 1);
        for (var i = 0; i < length; i++) sound[i] *= (float)(0.5 - 0.5 * Math.Cos(Math.PI * i / length));
    }

    /// <summary>Fades a sound from the second `from` on: by 60 dB within `seconds`, or down to the level `rest`.</summary>
    static void FadeOut(Span<float> sound, double from, double seconds, double rest = 0)
    {
        var (level, step) = (1.0, Math.Pow(10, -3 / (seconds * Rate)));
        foreach (ref var sample in sound[Math.Min(sound.Length, (int)(from * Rate))..])
        {
            sample *= (float)(rest + (1 - rest) * level);
            level *= step;
        }
    }
}
