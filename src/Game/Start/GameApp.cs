namespace Fernwick;

/// Where the game begins.
public static class GameApp
{
    public const string Title = "Fernwick Fair";

    /// The picture that fills the window until the title stands before it.
    public const string Scenery = "lobby/welcome";

    /// The authored files as they always are.
    public static Resources Resources { get; } = Resources.In("ResourceTheme/1", "");

    /// Gives a fresh world what any screen of the game needs, even when it is shown alone.
    public static void Prepare(World world) => world.Resources = Resources;

    /// Builds the first scene of a fresh world.
    public static void Start(World world)
    {
        Prepare(world);
        ThemeResManager.Dress();
        var arguments = Common.GetCustomArgDic();
        world.Scenes.Load(arguments.ContainsKey(InGameSelfLauncher.Argument) ? "OneLevel" : arguments.ContainsKey(MergeSelfLauncher.Argument) ? "OneMerge" : "First");
    }
}
