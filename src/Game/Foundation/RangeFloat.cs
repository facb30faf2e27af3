namespace Fernwick;

public readonly record struct RangeFloat(float start, float end)
{
    /// A random number from start to end, both included.
    public float GetRandom() => World.Current.Random.Range(start, end);
    public float GetLength() => end - start;

    /// The end does not belong to it.
    public bool IsInRange(float value) => value >= start && value < end;
}

/// So many whole numbers from the start on.
public readonly record struct RangeInt(int start, int length)
{
    public bool IsInRange(int value) => value >= start && value - start < length;
}
