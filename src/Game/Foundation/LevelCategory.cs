namespace Fernwick;

/// <summary>The main levels, the carnival and the arena. Each has its own count of levels.</summary>
public static class LevelCategory
{
    public const int Main = 1;
    public const int GrandCarnival = 2;
    public const int AllStarArena = 3;
}
