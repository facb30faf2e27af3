namespace Fernwick;

/// The main levels, the carnival and the arena. Each has its own count of levels.
public static class LevelCategory
{
    public const int MAIN = 1;
    public const int GRANDCARNIVAL = 2;
    public const int ALLSTARARENA = 3;
}
