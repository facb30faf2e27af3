namespace Fernwick;

/// Where the game begins.
public static class GameApp
{
    public const string Title = "Fernwick Fair";

    /// The picture that fills the window until the title stands before it.
    public const string Scenery = "lobby/welcome";

    /// Gives a fresh world what any screen of the game needs, even when it is shown alone.
    public static void Prepare(World world) => world.Resources = ThemeResManager.Always;

    /// Builds the first scene of a fresh world.
    public static void Start(World world)
    {
        Prepare(world);
        ThemeResManager.Dress();
        world.Scenes.Load(FindScene(StartArguments.Current));
    }

    /// Players always begin with the title; so does a level that plays itself.
    static string FindScene(StartArguments arguments) => GameBuild.IsRelease() ? "First"
        : arguments.Find(InGameSelfLauncher.Argument) is not null && arguments.Find("autoplaymode") is null ? "OneLevel"
        : arguments.Find(MergeSelfLauncher.Argument) is not null ? "OneMerge"
        : arguments.Find(SendLogs.Argument) is not null ? "SendLogs" : "First";

    /// Whether there is a page now, and there are texts, to say how it goes on. Who starts a level alone opens the page later.
    public static bool HasBegun(World world) => PageManager.I is { } pages && StringDataManager.I.ContainsID("intro.loading")
        && (pages.GetCurrPageData() is not null || world.Root.Find<FirstScene>() is null);
}
