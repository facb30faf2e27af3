using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>Mixes notes to the left and right side, and adds the reverb.
/// Notes that ring on after `seconds` are heard in the next part of a tune.</summary>
sealed class Stage : IDisposable
{
    public const double LongestNote = 8;
    const int Rate = Synth.Rate;

    /// <summary>Pairs of samples. `_frames`: without the notes that ring on. `_framesWithRinging`: with them.</summary>
    readonly int _frames, _framesWithRinging;

    readonly Tape<float> _left, _right, _echo, _interleaved;
    readonly Room _room = new();
    readonly Instrument _instrument = new((int)(LongestNote * Rate));
    int _end;

    public Stage(double seconds, double ringing = 0)
    {
        (_frames, _framesWithRinging) = ((int)(seconds * Rate), (int)((seconds + ringing) * Rate));
        (_left, _right, _echo, _interleaved) = (new(_framesWithRinging + 8), new(_framesWithRinging + 8), new(_framesWithRinging + 8),
            new(_frames * 2));
    }

    public void Play(Note note)
    {
        var voice = note.Voice.Options;
        var pan = note.Pan + voice["pan"] + voice["spread"] * Dice.Roll((int)note.Pitch * 7 + note.Take);
        var angle = (Math.Clamp(pan, -1, 1) + 1) * Math.PI / 4;
        foreach (var layer in note.Voice.Layers)
        {
            var start = (int)Math.Round((note.Time + layer.Options["after"]) * Rate);
            if (start >= _framesWithRinging) continue;
            var sound = _instrument.Play(layer, note);
            sound = sound[..Math.Min(sound.Length, _framesWithRinging + 8 - start & ~7)];
            _end = Math.Max(_end, start + sound.Length);
            var gain = Instrument.Level(note.Gain + voice["gain"] + layer.Options["gain"]);
            Add(_left.Samples[start..], sound, gain * Math.Cos(angle));
            Add(_right.Samples[start..], sound, gain * Math.Sin(angle));
            Add(_echo.Samples[start..], sound, gain * Instrument.Level(voice["room"]));
        }
    }

    /// <summary>Returns the samples of this part, and makes room for the next one. The next call overwrites them.</summary>
    public Span<float> FinishPart(SoundOptions options)
    {
        var samples = Finish(options, _frames);
        foreach (var side in (ReadOnlySpan<Tape<float>>)[_left, _right, _echo])
        {
            side.Samples[_frames..].CopyTo(side.Samples);
            side.Samples[^_frames..].Clear();
        }
        return samples;
    }

    /// <summary>Returns the samples of a sound that plays once, without the silence at its end.</summary>
    public Span<float> FinishAll(SoundOptions options)
    {
        const int Fade = Rate / 50;
        var last = Math.Min(_frames, _end + Rate);
        var samples = Finish(options, last);
        var silence = Loudest(samples) * 0.0006;
        var length = last;
        while (length > 0 && Math.Abs(samples[2 * length - 1]) <= silence && Math.Abs(samples[2 * length - 2]) <= silence) length--;
        length = Math.Min(last, length - 1 + Fade);
        for (var i = 0; i < Fade * 2; i++) samples[2 * length - 1 - i] *= i / 2 / (float)Fade;
        return samples[..(2 * length)];
    }

    /// <summary>Adds the reverb, puts left and right samples in turn, and sets the level: by a gain, or by the loudest sample.</summary>
    Span<float> Finish(SoundOptions options, int last)
    {
        _room.AddReverb(_echo.Samples[..last], _left.Samples, _right.Samples);
        var samples = _interleaved.Samples[..(last * 2)];
        for (var i = 0; i < last; i++) (samples[2 * i], samples[2 * i + 1]) = (_left.Samples[i], _right.Samples[i]);

        var peak = options.Has("peak");
        Scale(samples, Instrument.Level(options["gain"] + options["drive"]) * (peak ? 0.7 / Loudest(samples) : 1));
        Synth.Limit(samples);
        if (peak) Scale(samples, Instrument.Level(options["peak"]) / Loudest(samples));
        return samples;
    }

    static float Loudest(ReadOnlySpan<float> samples)
    {
        var loudest = 1e-9f;
        foreach (var sample in samples) loudest = Math.Max(loudest, Math.Abs(sample));
        return loudest;
    }

    static void Scale(Span<float> samples, double by)
    {
        foreach (ref var sample in samples) sample *= (float)by;
    }

    static void Add(Span<float> to, ReadOnlySpan<float> sound, double gain)
    {
        var eights = MemoryMarshal.Cast<float, Vector256<float>>(sound);
        var target = MemoryMarshal.Cast<float, Vector256<float>>(to[..sound.Length]);
        for (var i = 0; i < eights.Length; i++) target[i] += eights[i] * (float)gain;
    }

    public void Dispose()
    {
        _left.Dispose();
        _right.Dispose();
        _echo.Dispose();
        _interleaved.Dispose();
        _instrument.Dispose();
    }
}
