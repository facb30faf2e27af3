using System.Diagnostics;
using SDL;

namespace Engine;

/// <summary>Connects a world with the desktop: tells the game about events of the window and the system, and passes on the game's requests, such as
/// to open a page. In a world without a window, tests call the methods that the window calls otherwise.</summary>
public sealed class Application
{
    /// <summary>Time that the game may take to end after a request to quit. If it still runs after that, the next request ends it at once.</summary>
    static readonly TimeSpan _timeToQuit = TimeSpan.FromSeconds(4);

    string _clipboard = "";
    long _quitRequestedAt;

    internal Window? Window { get; set; }

    // ---- events of the desktop

    /// <summary>True while the game is minimised, hidden or asleep: time stands still and nothing is drawn.</summary>
    public bool IsPaused { get; private set; }
    public bool HasFocus { get; private set; } = true;

    /// <summary>True while a paused game goes on, to finish something that can't wait.</summary>
    public bool GoesOnPaused { get; set; }

    public event Action<bool>? Paused;

    /// <summary>Raised with true when the window gets the focus, with false when it loses it.</summary>
    public event Action<bool>? Focused;

    /// <summary>Raised when the player or the system wants the game to end.
    /// The listener saves and then calls `Quit`; without a listener the game ends at once.</summary>
    public event Action? QuitRequested;

    internal event Action? SoundDeviceAdded;

    internal void AddSoundDevice() => SoundDeviceAdded?.Invoke();

    /// <summary>Raised when a link for the game was opened, or something was dropped on its window.</summary>
    public event Action<string>? AddressReceived;

    public void Receive(string address)
    {
        Log.Info("Application", $"Received '{address}'.");
        Window?.Raise();
        if (AddressReceived is { } handlers) Guard(() => handlers(address));
    }

    public void Pause(bool paused)
    {
        if (IsPaused == paused) return;
        IsPaused = paused;
        Tell(Paused, paused);
    }

    public void Focus(bool focused)
    {
        if (HasFocus == focused) return;
        HasFocus = focused;
        Tell(Focused, focused);
    }

    /// <summary>True if the game has to end without asking the player: the system ends the game, or the window is hidden.</summary>
    public bool MustLeave { get; private set; }

    public void RequestQuit(bool isOrder = false)
    {
        MustLeave = isOrder || IsPaused;
        var wasRequested = _quitRequestedAt != 0 && !IsLeaving;
        _quitRequestedAt = Stopwatch.GetTimestamp();
        if (wasRequested || QuitRequested is null) Quit();
        else if (!Guard(QuitRequested)) Quit();
    }

    /// <summary>Ends the game after this frame.</summary>
    public void Quit() => HasQuit = true;
    public bool HasQuit { get; private set; }

    /// <summary>Ends the game with an error, such as a level in the start options that doesn't exist.</summary>
    public void Fail(string reason)
    {
        Log.Error("Start", reason);
        HasFailed = true;
        Quit();
    }

    public bool HasFailed { get; private set; }

    /// <summary>True for some seconds after a request to quit: the game may need more frames to end, even while paused.</summary>
    internal bool IsLeaving => _quitRequestedAt != 0 && Stopwatch.GetElapsedTime(_quitRequestedAt) < _timeToQuit;

    static void Tell(Action<bool>? handlers, bool value)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Guard(() => handler(value));
    }

    static bool Guard(Action handler)
    {
        try
        {
            handler();
            return true;
        }
        catch (Exception e)
        {
            Log.Error("Application", "An answer to the desktop ended with an error.", e);
            return false;
        }
    }

    // ---- requests of the game

    /// <summary>Wanted frames per second. The real number fits the screen's refresh rate, so that nothing stutters.</summary>
    public float FrameRate { get; set; } = 60;

    /// <summary>Number of frames of which only the last is drawn: automatic players need few pictures.</summary>
    public int FramesForPicture { get; set; } = 1;

    /// <summary>While true, the screen neither dims nor locks, although nobody touches anything.</summary>
    public bool StaysAwake
    {
        get;
        set
        {
            field = value;
            Window?.KeepAwake(value);
        }
    }

    /// <summary>True in a process that runs nothing but this game: allows `TidyMemory`. By itself, .NET collects garbage so rarely that the memory of
    /// closed screens piles up for minutes.</summary>
    public bool TidiesMemory { get; set; }

    /// <summary>Collects garbage, mostly on another thread. If that leaves too many holes in the heap, .NET closes them during this frame.</summary>
    public void TidyMemory()
    {
        if (TidiesMemory) GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    /// <summary>Names what draws the game, such as "OpenGL, Radeon 780M"; "none" without a window.</summary>
    public string Graphics => Window?.Graphics ?? "none";

    /// <summary>The player's language, such as "en" or "de".</summary>
    public string Language { get; } = Locale.FindLanguage();

    /// <summary>The player's country, such as "US" or "DE"; empty if it is unknown.</summary>
    public string Country { get; } = Locale.FindCountry();

    public string Clipboard
    {
        get => Window is null ? _clipboard : SDL3.SDL_GetClipboardText() ?? "";
        set
        {
            _clipboard = value;
            if (Window is not null) SDL3.SDL_SetClipboardText(value);
        }
    }

    /// <summary>Opens a page in the browser, or begins an e-mail. Refuses all other kinds of addresses, which could start any program.</summary>
    public bool OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" or "mailto") return Open(address);
        Log.Warning("Application", $"'{address}' is no address to open.");
        return false;
    }

    /// <summary>On Windows, opens the path itself: in addresses, Windows misreads letters such as "ü",
    /// which many players have in their names.</summary>
    public bool OpenFolder(string path) =>
        Directory.Exists(path) && Open(OperatingSystem.IsWindows() ? Path.GetFullPath(path) : new Uri(Path.GetFullPath(path)).AbsoluteUri);

    /// <summary>The address that was opened last, or asked for in a world without a window.</summary>
    public string OpenedAddress { get; private set; } = "";

    bool Open(string address)
    {
        OpenedAddress = address;
        if (Window is null || SDL3.SDL_OpenURL(address)) return true;
        Log.Warning("Application", $"'{address}' can't be opened: {SDL3.SDL_GetError()}");
        return false;
    }
}
