namespace Fernwick;

public readonly record struct RangeFloat(float start, float end)
{
    /// <summary>Returns a random number from start to end, both inclusive.</summary>
    public float GetRandom() => World.Current.Random.Range(start, end);
    public float GetLength() => end - start;

    /// <summary>The end is exclusive.</summary>
    public bool IsInRange(float value) => value >= start && value < end;
}

/// <summary>Whole numbers from `start` on, `length` of them.</summary>
public readonly record struct RangeInt(int start, int length)
{
    public bool IsInRange(int value) => value >= start && value - start < length;
}
