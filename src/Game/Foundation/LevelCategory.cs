namespace Fernwick;

/// The ways through levels, each with a count of its own.
public static class LevelCategory
{
    public const int MAIN = 1;
    public const int GRANDCARNIVAL = 2;
    public const int ALLSTARARENA = 3;
}
