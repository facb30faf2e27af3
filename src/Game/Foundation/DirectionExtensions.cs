namespace Fernwick;

public static class DirectionExtensions
{
    /// Whether all the neighbours that are asked for are among these; none are always.
    public static bool ContainsFlag(this MaskedDirection source, MaskedDirection check) => (source & check) == check;
}
