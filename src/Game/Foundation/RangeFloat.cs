namespace Fernwick;

public readonly record struct RangeFloat(float start, float end)
{
    /// Returns a random number from start to end, both inclusive.
    public float GetRandom() => World.Current.Random.Range(start, end);
    public float GetLength() => end - start;

    /// The end is exclusive.
    public bool IsInRange(float value) => value >= start && value < end;
}

/// Whole numbers from `start` on, `length` of them.
public readonly record struct RangeInt(int start, int length)
{
    public bool IsInRange(int value) => value >= start && value - start < length;
}
