namespace Engine;

/// <summary>The reverb of a small room, the same for all sounds: eight echoes that feed one another, each time softer and duller.</summary>
sealed class Room
{
    const double Seconds = 1.1;

    /// <summary>Lengths in samples. `_cornerLengths`: those of two filters that blur the sound first,
    /// so that the echoes can't be told apart.</summary>
    static readonly int[] _echoLengths = [1063, 1327, 1559, 1801, 2029, 2293, 2503, 2749], _cornerLengths = [149, 373];

    /// <summary>Factor by which each echo is softer when it comes back.</summary>
    static readonly float[] _echoGains = [.. _echoLengths.Select(static length => (float)Math.Pow(10, -3 * length / (Seconds * Synth.Rate)))];

    readonly float[][] _echoes = [.. _echoLengths.Select(static length => new float[length])],
        _corners = [.. _cornerLengths.Select(static length => new float[length])];
    readonly int[] _echoPlaces = new int[8], _cornerPlaces = new int[2];
    readonly float[] _dull = new float[8], _heard = new float[8];
    float _rumble;

    /// <summary>Adds the reverb of `input` to both sides. The echoes of earlier calls go on.</summary>
    public void AddReverb(ReadOnlySpan<float> input, Span<float> left, Span<float> right)
    {
        for (var i = 0; i < input.Length; i++)
        {
            _rumble += (input[i] - _rumble) * 0.025f;
            var sound = input[i] - _rumble;
            for (var c = 0; c < 2; c++)
            {
                ref var cell = ref _corners[c][_cornerPlaces[c]];
                var back = cell;
                cell = sound + back * 0.6f;
                sound = back - cell * 0.6f;
                if (++_cornerPlaces[c] == _corners[c].Length) _cornerPlaces[c] = 0;
            }

            float sum = 0;
            for (var e = 0; e < 8; e++)
            {
                _dull[e] += (_echoes[e][_echoPlaces[e]] - _dull[e]) * 0.6f;
                _heard[e] = _dull[e] * _echoGains[e];
                sum += _heard[e];
            }
            for (var e = 0; e < 8; e++)
            {
                _echoes[e][_echoPlaces[e]] = sound + _heard[e] - sum / 4;
                if (++_echoPlaces[e] == _echoes[e].Length) _echoPlaces[e] = 0;
            }
            left[i] += _heard[0] - _heard[2] + _heard[4] - _heard[6];
            right[i] += _heard[1] - _heard[3] + _heard[5] - _heard[7];
        }
    }
}
