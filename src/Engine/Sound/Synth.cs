namespace Engine;

/// Turns written sounds into samples. The same text gives the same samples, always; any thread may ask.
static class Synth
{
    /// Pairs of samples a second: left and right in turn.
    public const int Rate = 48000;

    /// Steps 1, 2, ... are the same effect higher up the scale.
    public static Tape<short> Render(SoundSheet sheet, int step = 0)
    {
        var notes = sheet.Notes(step);
        using var stage = new Stage(notes.Max(n => n.Time + n.Length) + Stage.LongestNote);
        foreach (var note in notes) stage.Play(note);
        var samples = stage.FinishAll(sheet.Options);
        var packed = new Tape<short>(samples.Length);
        Pack(samples, packed.Samples);
        return packed;
    }

    public static void Pack(ReadOnlySpan<float> samples, Span<short> target)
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
