namespace Fernwick;

/// The whole numbers from start on, as many as length says.
public readonly record struct RangeInt(int start, int length)
{
    public int end => start + length;
}
