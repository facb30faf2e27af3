namespace Engine;

/// <summary>Renders written sounds. The same text always gives the same samples. Safe from any thread.</summary>
static class Synth
{
    /// <summary>Pairs of samples a second: left and right in turn.</summary>
    public const int Rate = 48000;

    /// <summary>Renders a sound that plays once, this many steps higher up the scale.</summary>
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

    /// <summary>Compresses the loudest samples, so that none passes 1. Also used for the sum of all sounds that play.</summary>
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
