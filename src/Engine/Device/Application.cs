using System.Diagnostics;
using System.Globalization;
using SDL;

namespace Engine;

/// What lies round a world: it tells the game what the desktop does, and the desktop what the game wants.
/// A world without a window has one too; there a test plays the desktop.
public sealed class Application
{
    /// A game that was asked to end and still runs so much later is not asked a second time.
    static readonly TimeSpan patience = TimeSpan.FromSeconds(3);

    string clipboard = "";
    long askedToQuit;

    internal Window? Window { get; set; }

    // ---- what happens to the game

    /// Minimised, hidden or asleep: time stands still and nothing is drawn.
    public bool IsPaused { get; private set; }
    public bool HasFocus { get; private set; } = true;

    public event Action<bool>? Paused;

    /// The window has got the focus, or lost it.
    public event Action<bool>? Focused;

    /// The player or the system wants the game to end. Who listens saves and then calls Quit; if nobody does, it ends at once.
    public event Action? QuitRequested;

    internal event Action? SoundDeviceAdded;

    internal void AddSoundDevice() => SoundDeviceAdded?.Invoke();

    /// A link was opened that is for the game, or something was dropped on its window.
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

    /// The system ends the game: there is no time for a question.
    public bool MustLeave { get; private set; }

    public void RequestQuit(bool isOrder = false)
    {
        MustLeave = isOrder || IsPaused;
        var wasAsked = askedToQuit != 0 && !IsLeaving;
        askedToQuit = Stopwatch.GetTimestamp();
        if (wasAsked || QuitRequested is null) Quit();
        else if (!Guard(QuitRequested)) Quit();
    }

    /// Ends the game after this frame.
    public void Quit() => HasQuit = true;
    public bool HasQuit { get; private set; }

    /// The same for a game that can't do what it was started for.
    public void Fail(string reason)
    {
        Log.Error("Start", reason);
        HasFailed = true;
        Quit();
    }

    public bool HasFailed { get; private set; }

    /// Asked to end a moment ago: it may need some more frames for that, even while paused.
    internal bool IsLeaving => askedToQuit != 0 && Stopwatch.GetElapsedTime(askedToQuit) < patience;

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

    // ---- what the game may ask for

    /// Frames a second; the screen's own rate where it is near.
    public float FrameRate { get; set; } = 60;

    /// One frame of so many is drawn. Whoever plays unattended needs few pictures.
    public int FramesForPicture { get; set; } = 1;

    /// The screen neither dims nor locks although nobody touches anything.
    public bool StaysAwake
    {
        get;
        set
        {
            field = value;
            Window?.KeepAwake(value);
        }
    }

    /// For a process that runs nothing but this game: it clears away what it has closed when a frame has time to spare.
    /// By itself, the runtime looks at old memory so rarely that the screens of many minutes pile up.
    public bool TidiesMemory { get; set; }

    /// Mostly done beside the game. Where too many holes have come about, this frame closes them.
    public void TidyMemory()
    {
        if (TidiesMemory) GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
    }

    /// What draws the game, such as "OpenGL, Radeon 780M"; without a window nothing does.
    public string Graphics => Window?.Graphics ?? "none";

    /// The player's language, such as "en" or "de".
    public string Language { get; } = FindLanguage();

    /// The player's country, such as "US" or "DE"; empty when nothing tells it.
    public string Country { get; } = FindCountry();

    static string FindLanguage() =>
        CultureInfo.CurrentUICulture is { Name: not "" } culture ? culture.TwoLetterISOLanguageName : FindLocale()?[..2] ?? "en";

    static string FindCountry()
    {
        var culture = CultureInfo.CurrentCulture;
        if (culture is { Name: not "", IsNeutralCulture: false }) return new RegionInfo(culture.Name).TwoLetterISORegionName;
        return FindLocale() is [_, _, '_', var first, var second, ..] ? $"{first}{second}" : "";
    }

    /// Releases for Linux know no cultures, because the library for them may be missing there: the environment tells, as "de_DE.UTF-8".
    static string? FindLocale()
    {
        foreach (var name in new[] { "LC_ALL", "LC_MESSAGES", "LANG" })
            if (Environment.GetEnvironmentVariable(name) is { Length: >= 2 } locale) return locale;
        return null;
    }

    public string Clipboard
    {
        get => Window is null ? clipboard : SDL3.SDL_GetClipboardText() ?? "";
        set
        {
            clipboard = value;
            if (Window is not null) SDL3.SDL_SetClipboardText(value);
        }
    }

    /// Shows a page in the browser, or starts a letter. Other kinds of addresses could start anything: they are refused.
    public bool OpenAddress(string address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https" or "mailto") return Open(address);
        Log.Warning("Application", $"'{address}' is no address to open.");
        return false;
    }

    public bool OpenFolder(string path) => Directory.Exists(path) && Open(new Uri(Path.GetFullPath(path)).AbsoluteUri);

    /// What was shown last, also where there is no window.
    public string OpenedAddress { get; private set; } = "";

    bool Open(string address)
    {
        OpenedAddress = address;
        if (Window is null || SDL3.SDL_OpenURL(address)) return true;
        Log.Warning("Application", $"'{address}' can't be opened: {SDL3.SDL_GetError()}");
        return false;
    }
}
