namespace Fernwick;

/// Where the game begins.
public static class GameApp
{
    public const string Title = "Fernwick Fair";

    /// Gives a fresh world what any screen of the game needs, even when it is shown alone.
    public static void Prepare(World world) => world.Resources = Resources.In("ResourceTheme/1", "");

    /// Builds the first scene of a fresh world.
    public static void Start(World world)
    {
        Prepare(world);
        new Node(world, "Camera").Add<Camera>();
        var screen = new Node(world, "Screen");
        screen.Add<Canvas>();
        var title = new Node(world, "Title", screen);
        title.AddRect().Size = new(900, 600);
        title.Add(new Image { Picture = Picture.Get("logo/title_compact"), KeepsAspect = true });
    }
}
