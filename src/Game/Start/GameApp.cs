namespace Fernwick;

/// <summary>Prepares a world for the game, and loads the first scene.</summary>
public static class GameApp
{
    public const string Title = "Fernwick Fair";

    /// <summary>Picture that fills the window until the title page is shown.</summary>
    public const string Scenery = "lobby/welcome";

    /// <summary>Sets up what every screen of the game needs in a new world, even a screen that is shown alone.</summary>
    public static void Prepare(World world) => world.Resources = ThemeResManager.Always;

    /// <summary>Builds the first scene of a fresh world.</summary>
    public static void Start(World world)
    {
        Prepare(world);
        ThemeResManager.Dress();
        world.Scenes.Load(FindScene(StartArguments.Current));
    }

    /// <summary>Returns the name of the first scene. Builds for players, and levels that an automatic player plays,
    /// always begin with `First`.</summary>
    static string FindScene(StartArguments arguments) => GameBuild.IsRelease() ? "First"
        : arguments.Find(InGameSelfLauncher.Argument) is not null && arguments.Find("autoplaymode") is null ? "OneLevel"
        : arguments.Find(MergeSelfLauncher.Argument) is not null ? "OneMerge"
        : arguments.Find(SendLogs.Argument) is not null ? "SendLogs" : "First";

    /// <summary>True if the game has started: the texts are loaded and a page is open. A level that is started alone opens its page later.</summary>
    public static bool HasBegun(World world) => PageManager.I is { } pages && StringDataManager.I.ContainsID("intro.loading")
        && (pages.GetCurrPageData() is not null || world.Root.Find<FirstScene>() is null);
}
