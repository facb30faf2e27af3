namespace Engine;

/// The reverb of a small room, the same for all sounds: eight echoes that feed one another, each time softer and duller.
sealed class Room
{
    const double Seconds = 1.1;
    static readonly int[] echoLengths = [1063, 1327, 1559, 1801, 2029, 2293, 2503, 2749];
    static readonly int[] cornerLengths = [149, 373];

    static readonly float[] keep = [.. echoLengths.Select(static length => (float)Math.Pow(10, -3 * length / (Seconds * Synth.Rate)))];

    readonly float[][] echoes = [.. echoLengths.Select(static length => new float[length])],
        corners = [.. cornerLengths.Select(static length => new float[length])];
    readonly int[] at = new int[8], corner = new int[2];
    readonly float[] dull = new float[8], heard = new float[8];
    float rumble;

    /// Adds the reverb of `input` to both sides. The echoes of earlier calls go on.
    public void Answer(ReadOnlySpan<float> input, Span<float> left, Span<float> right)
    {
        for (var i = 0; i < input.Length; i++)
        {
            rumble += (input[i] - rumble) * 0.025f;
            var sound = input[i] - rumble;
            for (var c = 0; c < 2; c++)
            {
                ref var cell = ref corners[c][corner[c]];
                var back = cell;
                cell = sound + back * 0.6f;
                sound = back - cell * 0.6f;
                if (++corner[c] == corners[c].Length) corner[c] = 0;
            }

            float sum = 0;
            for (var e = 0; e < 8; e++)
            {
                dull[e] += (echoes[e][at[e]] - dull[e]) * 0.6f;
                heard[e] = dull[e] * keep[e];
                sum += heard[e];
            }
            for (var e = 0; e < 8; e++)
            {
                echoes[e][at[e]] = sound + heard[e] - sum / 4;
                if (++at[e] == echoes[e].Length) at[e] = 0;
            }
            left[i] += heard[0] - heard[2] + heard[4] - heard[6];
            right[i] += heard[1] - heard[3] + heard[5] - heard[7];
        }
    }
}
