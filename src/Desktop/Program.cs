using System.Runtime.InteropServices;
using Engine;
using Fernwick;

var data = Environment.GetEnvironmentVariable("FERNWICK_DATA");
WindowPlace? place = null;
for (var i = 0; i < args.Length; i += 2)
{
    var (name, value) = (args[i], i + 1 < args.Length ? args[i + 1] : "");
    if (name == "--data" && value != "") data = value;
    else if (name == "--window" && WindowPlace.ParseSize(value) is { } size) place = size;
    else if (name.StartsWith("--") || !name.StartsWith('-'))
    {
        // A name with one dash, and the value behind it, are for the game.
        Console.Error.WriteLine($"""
            '{name}{(value == "" ? "" : " ")}{value}' is not understood. These are:
              --data DIR     keep the player's data in this folder, as FERNWICK_DATA does
              --window WxH   open the window at this size, such as 540x960
            """);
        return 2;
    }
}

try
{
    return Play();
}
catch (NoScreenException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

int Play()
{
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Leave);
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Leave);
    using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Leave);

    // The store and the window take equally long to open.
    var opening = Task.Run(() => new KeyValueStore(DataFolder.Find("FernwickFair", data)));
    var world = new World();
    using var window = new Window(world, GameApp.Title);
    var store = opening.Result;
    world.Set(store);
    if (store.State == StoreState.InUse) return 1;

    window.Show(place ?? WindowPlace.Parse(store.GetText("window")));
    using var speakers = new Speakers(world);
    using var live = Content.IsEdited ? new LiveContent(world) : null;
    window.SetIcon(Picture.Get("logo/app_icon"));
    GameApp.Start(world);
    window.Frame();
    Log.Info("Start", "The first picture is on the screen.");
    while (window.Frame()) { }
    store.Set("window", $"{window.Place}");
    world.Dispose();
    return 0;
}

// The game saves before it ends.
static void Leave(PosixSignalContext signal) => signal.Cancel = Window.RequestQuit();
