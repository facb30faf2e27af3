namespace Fernwick;

/// <summary>Rounds and trophies that an invented player has won in an arena.
/// `Entered` and `Latest` are the times of the first and the latest of these rounds.</summary>
public readonly record struct ArenaResult(int Rounds, int Trophies, DateTime Entered, DateTime Latest);
