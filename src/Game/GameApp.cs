namespace Fernwick;

/// Where the game begins.
public static class GameApp
{
    public const string Title = "Fernwick Fair";

    /// Builds the first scene of a fresh world.
    public static void Start(World world) => _ = new Node(world, "Fair");
}
