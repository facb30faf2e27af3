namespace Fernwick;

/// <summary>Compares arrays by their numbers, for dictionaries that have them as keys.</summary>
public sealed class IntArrayComparer : IEqualityComparer<int[]>
{
    public bool Equals(int[]? x, int[]? y) => x is null || y is null ? x == y : x.AsSpan().SequenceEqual(y);

    public int GetHashCode(int[] array)
    {
        var hash = 17;
        foreach (var number in array) hash = unchecked(hash * 31 + number);
        return hash;
    }
}
