namespace Fernwick;

public readonly record struct RangeFloat(float start, float end)
{
    /// A random number from start to end, both included.
    public float GetRandom() => World.Current.Random.Range(start, end);
    public float GetLength() => end - start;
}
