namespace Fernwick;

/// Options for the flight of an icon. `Index`, `Count`: its place among several that start together. `HasOwnBow`: its curve is chosen at random.
/// Scales of 0 leave the size as it is.
public readonly record struct Flight(int Index = 0, int Count = 0, bool HasOwnBow = false, float StartScale = 0, float EndScale = 0);
