namespace Fernwick;

/// What an invented player has won in an arena, and when the first and the latest of these rounds were won.
public readonly record struct ArenaResult(int Rounds, int Trophies, DateTime Entered, DateTime Latest);
