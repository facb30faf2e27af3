namespace Fernwick;

/// Prepares a world for the game, and loads the first scene.
public static class GameApp
{
    public const string Title = "Fernwick Fair";

    /// Picture that fills the window until the title page is shown.
    public const string Scenery = "lobby/welcome";

    /// Sets up what every screen of the game needs in a new world, even a screen that is shown alone.
    public static void Prepare(World world) => world.Resources = ThemeResManager.Always;

    /// Builds the first scene of a fresh world.
    public static void Start(World world)
    {
        Prepare(world);
        ThemeResManager.Dress();
        world.Scenes.Load(FindScene(StartArguments.Current));
    }

    /// Returns the name of the first scene. Builds for players, and levels that an automatic player plays, always begin with `First`.
    static string FindScene(StartArguments arguments) => GameBuild.IsRelease() ? "First"
        : arguments.Find(InGameSelfLauncher.Argument) is not null && arguments.Find("autoplaymode") is null ? "OneLevel"
        : arguments.Find(MergeSelfLauncher.Argument) is not null ? "OneMerge"
        : arguments.Find(SendLogs.Argument) is not null ? "SendLogs" : "First";

    /// True if the game has started: the texts are loaded and a page is open. A level that is started alone opens its page later.
    public static bool HasBegun(World world) => PageManager.I is { } pages && StringDataManager.I.ContainsID("intro.loading")
        && (pages.GetCurrPageData() is not null || world.Root.Find<FirstScene>() is null);
}
