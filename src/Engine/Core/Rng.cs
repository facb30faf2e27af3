using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The random numbers of one world: small, fast, repeatable from a seed, and its state can be kept and restored.</summary>
public sealed class Rng
{
    ulong _state;

    public Rng() : this((ulong)System.Random.Shared.NextInt64()) { }
    public Rng(ulong seed) => _state = seed;

    public ulong State { get => _state; set => _state = value; }

    /// <summary>Returns a whole number from `min` up to, but not including, `max`; `min` if the range is empty.</summary>
    public int Range(int min, int max) => max <= min ? min : min + (int)((Next() >> 32) * (ulong)((long)max - min) >> 32);

    /// <summary>Returns a number from `min` to `max`, both included.</summary>
    public float Range(float min, float max) => min + (max - min) * (Next() >> 40) / ((1 << 24) - 1);

    public float Value => Range(0f, 1f);

    public void Shuffle<T>(List<T> items) => Shuffle(CollectionsMarshal.AsSpan(items));

    public void Shuffle<T>(Span<T> items)
    {
        for (var i = items.Length - 1; i > 0; i--)
        {
            var other = Range(0, i + 1);
            (items[i], items[other]) = (items[other], items[i]);
        }
    }

    ulong Next()
    {
        var z = _state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
