namespace Fernwick;

public static class DirectionExtensions
{
    /// <summary>Returns whether `source` contains all directions of `check`. True if `check` is empty.</summary>
    public static bool ContainsFlag(this MaskedDirection source, MaskedDirection check) => (source & check) == check;
}
