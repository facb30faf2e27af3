using System.Globalization;
using System.Runtime.InteropServices;
using Engine;
using Fernwick;

const string Options = """
      --data DIR     keep the player's data in this folder, as FERNWICK_DATA does
      --server URL   play against others who use this server, as FERNWICK_SERVER does
      --window WxH   open the window at this size, such as 540x960
      --tools        show the tools of developers, as F12 does (not in builds for players)
      -level 1/12    play this level alone, without a player
      -merge 1       build on this island alone
      -link URL      lead to an island of the map (fernwickfair://open?episode_3) or to the season's event (?season_event);
                     a game that runs already goes there
      -autoconfigpath FILE
                     plays by itself, as the file says; -continueauto true goes on after an interruption (not in builds for players)
      -sendlogs 1    only send what games that played by themselves have left
    """;

NativeHeap.KeepSmall();
var data = Environment.GetEnvironmentVariable("FERNWICK_DATA");
var server = Environment.GetEnvironmentVariable("FERNWICK_SERVER");
WindowPlace? place = null;
var showsTools = args.Contains(StartArguments.Tools);
args = [.. args.Where(static argument => argument != StartArguments.Tools)];
// The menu of a Linux desktop starts the game with the option for a link, but has none.
if (args is [.., "-link"]) args = args[..^1];
for (var i = 0; i < args.Length; i += 2)
{
    var (name, value) = (args[i], i + 1 < args.Length ? args[i + 1] : "");
    if (name == "--data" && value != "") data = value;
    else if (name == "--server" && value != "") server = value;
    else if (name == "--window" && WindowPlace.ParseSize(value) is { } size) place = size;
    else if (name is "--help" or "-h")
    {
        Window.Answer(GameApp.Title, Options, isError: false);
        return 0;
    }
    else if (value == "" || !name.StartsWith('-') || !StartArguments.Names.Contains(name[1..]))
    {
        // Arguments that the game itself knows are passed on to it.
        return Refuse($"'{name}{(value == "" ? "" : " ")}{value}' is not understood. These are:\n{Options}", 2);
    }
}

if (!string.IsNullOrEmpty(server) && !(Uri.TryCreate(server, UriKind.Absolute, out var address) && address.Scheme is "http" or "https"))
    return Refuse($"'{server}' is no address of a server, such as http://192.168.1.5:5040.", 2);

try
{
    return Play();
}
catch (NoScreenException e)
{
    return Refuse(e.Message, 1);
}
catch (Exception e)
{
    var why = $"{GameApp.Title} can't go on: {Explain(e)}";
    Log.Error("Start", why, e);
    Window.Tell(GameApp.Title, why);
    return 1;
}

static int Refuse(string why, int exitCode)
{
    Window.Answer(GameApp.Title, why, isError: true);
    return exitCode;
}

static string Explain(Exception e) => e switch
{
    { InnerException: { } cause } => Explain(cause),
    DllNotFoundException when e.Message.Contains("libfontconfig") =>
        "it needs fontconfig, which this system lacks. "
            + "Install it (Debian and Ubuntu: sudo apt-get install libfontconfig1), then start the game again.",
    DllNotFoundException => "files that belong beside it are missing. Unpack the whole folder first, and start the game there.",
    _ => $"files of the game are damaged. Please install it again.\n\n{e.Message}",
};

int Play()
{
    // Read the cultures now: opening a window changes the system's locale, and reading them for the first time at that moment could end the game.
    _ = (CultureInfo.CurrentCulture, CultureInfo.CurrentUICulture);
    // The first picture, the saves and the game's first scene get ready while the window opens. Half the pixels are enough for the first picture.
    var scenery = Task.Run(static () => Picture.Get(GameApp.Scenery).Prepare(0.5f));
    var opening = Task.Run(() => new KeyValueStore(DataFolder.Find("FernwickFair", data)));
    if (StartArguments.Parse(args).Find("link") is { } link && new LinkBox(opening.Result).Leave(link)) return 0;
    var beginning = opening.ContinueWith(store => Begin(store.Result, server, showsTools), TaskContinuationOptions.LongRunning);
    using var window = new Window(GameApp.Title);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
    using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);
    var store = opening.Result;
    if (store.State == StoreState.InUse) Log.Error("Store", store.Problem);

    window.Show(place ?? WindowPlace.Parse(store.GetText("window")));
    window.Cover(scenery.Result);
    Log.Info("Start", "The first picture is on the screen.");
    using var world = beginning.GetAwaiter().GetResult();
    window.Play(world);
    using var speakers = new Speakers(world);
    using var live = Content.IsForDevelopers ? new LiveContent(world) : null;
    // On Windows, the icon of the program also has small sizes, drawn for them.
    if (!OperatingSystem.IsWindows()) window.SetIcon(Picture.Get("logo/app_icon"));
    WindowPlace? kept = null;
    var links = new LinkBox(store);
    bool goesOn;
    do
    {
        goesOn = window.Frame();
        // Save the place at once: a system that shuts down ends some games without a word.
        if (window.Place != kept) store.Set("window", $"{kept = window.Place}");
        if (links.Take() is { } sent) world.App.Receive(sent);
    }
    while (goesOn);
    return world.App.HasFailed ? 1 : 0;
}

static World Begin(KeyValueStore store, string? server, bool showsTools)
{
    string? firstError = null;
    Log.Written += Note;
    var world = new World { App = { TidiesMemory = true } };
    world.Set(store);
    world.Set(new DevSettings { ShowsTools = showsTools });
    if (!string.IsNullOrEmpty(server)) world.Set(new ServerAddress(new(server)));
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
