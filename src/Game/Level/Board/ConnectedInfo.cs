namespace Fernwick;

/// Which neighbours of one of its cells hold the same kind of element: joined areas are drawn from it.
public readonly record struct ConnectedInfo(Coord pivot, MaskedDirection maskedDirection);
