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
        var seconds = loop > 0 ? loop + Lead : notes.Max(n => n.Time + n.Length) + Stage.LongestNote;
        using var stage = new Stage((int)(seconds * Rate));
        foreach (var note in notes)
            for (var time = note.Time; time < seconds; time += loop > 0 ? loop : seconds)
                stage.Play(note with { Time = time });
        return Pack(stage.Finish(sheet.Options, once: loop == 0));
    }

    static Tape<short> Pack(ReadOnlySpan<float> samples)
    {
        var packed = new Tape<short>(samples.Length);
        var target = packed.Samples;
        for (var i = 0; i < samples.Length; i++) target[i] = (short)MathF.Round(samples[i] * short.MaxValue);
        return packed;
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
