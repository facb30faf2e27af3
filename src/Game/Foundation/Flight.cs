namespace Fernwick;

/// How an icon flies: as which one of how many that start together, in a bow of its own or in everybody's, and how large it is at both ends.
/// Scales of 0 leave it as it is.
public readonly record struct Flight(int Index = 0, int Count = 0, bool HasOwnBow = false, float StartScale = 0, float EndScale = 0);
