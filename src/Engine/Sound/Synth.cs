namespace Engine;

/// Turns written sounds into samples. The same text gives the same samples, always; any thread may ask.
static class Synth
{
    /// Pairs of samples a second: left and right in turn.
    public const int Rate = 48000;

    /// The first seconds of a loop are rendered twice: the second time with the ring of its end in them.
    const double Lead = 6;

    /// The pair with which a loop goes on after its last one.
    public const int LoopStart = (int)(Lead * Rate);

    /// Steps 1, 2, ... are the same effect higher up the scale.
    public static Tape<short> Render(SoundSheet sheet, int step = 0)
    {
        var notes = sheet.Notes(step);
        var loop = sheet.LoopSeconds;
        if (loop > 0) return RenderLoop(sheet, notes, loop);
        using var stage = new Stage(notes.Max(n => n.Time + n.Length) + Stage.LongestNote);
        foreach (var note in notes) stage.Play(note);
        var samples = stage.FinishAll(sheet.Options);
        var packed = new Tape<short>(samples.Length);
        Pack(samples, packed.Samples);
        return packed;
    }

    /// A tune is played part by part: all of it would take a hundred megabytes for a moment.
    static Tape<short> RenderLoop(SoundSheet sheet, IReadOnlyList<Note> notes, double loop)
    {
        const double Part = 6;
        var seconds = loop + Lead;
        // Its loudest moment is known only at the end.
        var part = sheet.Options.Has("peak") ? seconds : Part;
        var packed = new Tape<short>((int)(seconds * Rate) * 2);
        using var stage = new Stage(part, Stage.LongestNote);
        var rest = packed.Samples;
        for (var start = 0.0; rest.Length > 0; start += part)
        {
            foreach (var note in notes)
                for (var time = note.Time; time < Math.Min(seconds, start + part); time += loop)
                    if (time >= start) stage.Play(note with { Time = time - start });
            var samples = stage.FinishPart(sheet.Options);
            samples = samples[..Math.Min(samples.Length, rest.Length)];
            Pack(samples, rest);
            rest = rest[samples.Length..];
        }
        return packed;
    }

    static void Pack(ReadOnlySpan<float> samples, Span<short> target)
    {
        for (var i = 0; i < samples.Length; i++) target[i] = (short)MathF.Round(samples[i] * short.MaxValue);
    }

    /// Rounds off what is louder than 0.7, so that nothing passes 1. Meant also for the sum of all playing sounds.
    public static void Limit(Span<float> samples)
    {
        const float Knee = 0.7f;
        foreach (ref var sample in samples)
        {
            var over = MathF.Abs(sample) - Knee;
            if (over > 0) sample = MathF.CopySign(Knee + (1 - Knee) * MathF.Tanh(over / (1 - Knee)), sample);
        }
    }
}
