namespace Fernwick;

/// <summary>Options for the flight of an icon. `Index`, `Count`: the icon's place among all icons that start together. `HasOwnBow`: true to choose
/// the curve at random. Scales of 0 leave the size as it is.</summary>
public readonly record struct Flight(int Index = 0, int Count = 0, bool HasOwnBow = false, float StartScale = 0, float EndScale = 0);
