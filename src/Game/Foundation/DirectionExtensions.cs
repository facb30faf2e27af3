namespace Fernwick;

public static class DirectionExtensions
{
    /// Returns whether `source` contains all directions of `check`. True if `check` is empty.
    public static bool ContainsFlag(this MaskedDirection source, MaskedDirection check) => (source & check) == check;
}
