using System.Globalization;
using System.Runtime.InteropServices;
using Engine;
using Fernwick;

NativeHeap.KeepSmall();
var options = new ProgramOptions(args);
if (options.WantsHelp)
{
    Window.Answer(GameApp.Title, ProgramOptions.Help, isError: false);
    return 0;
}
if (options.Fault is { } fault) return Refuse(fault, 2);
// Players see only warnings and errors.
if (!options.ShowsTools) Log.LeastPrinted = LogLevel.Warning;

try
{
    return Play();
}
catch (Exception) when (FindMissingPackages() is not "" and var packages)
{
    return Refuse($"{GameApp.Title} needs libraries that this system lacks (Debian and Ubuntu: sudo apt-get install{packages}).", 1);
}
catch (NoScreenException e)
{
    return Refuse(e.Message, 1);
}
catch (Exception e)
{
    var why = $"{GameApp.Title} can't go on: {Explain(e)}";
    // The cause comes first, so that a terminal ends with what the player can do.
    Log.Warning("Start", $"{e}");
    Log.Error("Start", why);
    Window.Tell(GameApp.Title, why);
    return 1;
}

static int Refuse(string why, int exitCode)
{
    Window.Answer(GameApp.Title, why, isError: true);
    return exitCode;
}

// Returns the packages of Debian, each after a blank, with the libraries that small Linux systems lack.
static string FindMissingPackages() => !OperatingSystem.IsLinux() ? "" :
    (NativeLibrary.TryLoad("libfontconfig.so.1", out _) ? "" : " libfontconfig1") + (NativeLibrary.TryLoad("libXext.so.6", out _) ? "" : " libxext6");

static string Explain(Exception e) => e switch
{
    { InnerException: { } cause } => Explain(cause),
    DllNotFoundException => "files that belong beside it are missing. Unpack the whole folder first, and start the game there.",
    _ => $"files of the game are damaged. Please install it again.\n\n{e.Message}",
};

int Play()
{
    // Read the cultures now: opening a window changes the system's locale, and reading them for the first time at that moment could end the game.
    _ = CultureInfo.CurrentUICulture;
    Locale.WriteAlike();
    // The first picture, the saves and the game's first scene get ready while the window opens. Half the pixels are enough for the first picture.
    var scenery = Task.Run(static () => Picture.Get(GameApp.Scenery).Prepare(0.5f));
    var opening = Task.Run(() => new KeyValueStore(DataFolder.Find("FernwickFair", options.Data)));
    if (options.Link is { } link && new LinkBox(opening.Result).Leave(link)) return 0;
    var beginning = opening.ContinueWith(store => Begin(store.Result, options), TaskContinuationOptions.LongRunning);
    using var window = new Window(GameApp.Title);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
    using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
    var store = opening.Result;
    if (store.State == StoreState.InUse) Log.Error("Store", store.Problem);

    window.Show(options.Place ?? WindowPlace.Parse(store.GetText("window")));
    window.Cover(scenery.Result);
    Log.Info("Start", "The first picture is on the screen.");
    using var world = beginning.GetAwaiter().GetResult();
    window.Play(world);
    using var speakers = new Speakers(world);
    using var live = Content.IsForDevelopers ? new LiveContent(world) : null;
    // On Windows, the window has the icon of the program, which was drawn for small sizes, too.
    if (!OperatingSystem.IsWindows()) window.SetIcon(Picture.Get("logo/app_icon"));
    WindowPlace? kept = null;
    var links = new LinkBox(store);
    bool goesOn;
    do
    {
        goesOn = window.Frame();
        // Save the place at once: when the system shuts down, it ends some games without a warning.
        if (window.Place != kept) store.Set("window", $"{kept = window.Place}");
        if (links.Take() is { } sent) world.App.Receive(sent);
    }
    while (goesOn);
    return world.App.HasFailed ? 1 : 0;
}

static World Begin(KeyValueStore store, ProgramOptions options)
{
    string? firstError = null;
    Log.Written += Note;
    var world = new World { App = { TidiesMemory = true } };
    world.Set(store);
    world.Set(new DevSettings { ShowsTools = options.ShowsTools });
    if (!string.IsNullOrEmpty(options.Server)) world.Set(new ServerAddress(new(options.Server)));
    GameApp.Start(world);
    // The first frame loads the scene, the second begins it.
    world.Step(0);
    world.Step(0);
    Log.Written -= Note;
    return GameApp.HasBegun(world) || world.App.HasFailed ? world : throw new InvalidDataException(firstError);

    // Called from any thread.
    void Note(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error) firstError ??= entry.Message;
    }
}

// Lets the game save before it ends.
static void Leave(PosixSignalContext signal) => signal.Cancel = Window.RequestQuit();
