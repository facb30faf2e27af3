using SDL;
using static SDL.SDL3;

namespace Engine;

/// The window that shows a world, and brings it what pointer, keys and desktop do.
public sealed unsafe partial class Window : IDisposable
{
    /// How often the system is asked for news while nothing can be seen: paused, or merely covered.
    const int PausedMilliseconds = 250, CoveredMilliseconds = 100;

    /// Who wakes up after so long was asleep.
    static readonly TimeSpan sleep = TimeSpan.FromSeconds(10);

    readonly Action draw;
    World world = null!;
    bool isCovered;
    string lastError = "";

    /// Nobody sees it before Show, and it shows nothing of a game before Play.
    public Window(string title)
    {
        draw = Draw;
        SDL_SetAppMetadata(title, null, title.ToLowerInvariant().Replace(' ', '-'));
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new NoScreenException();
        ForgiveFailedRequests();
        Open(title);
        SDL_EnableScreenSaver();
    }

    /// From now on, this world is what it shows, and this thread plays it.
    public void Play(World world)
    {
        this.world = world;
        world.Enter();
        world.App.Window = this;
        Resize();
    }

    /// One frame: hears what happened, lets the world go on, shows it, and waits until the next frame is due.
    /// False when the game has ended.
    public bool Frame()
    {
        var app = world.App;
        HandleEvents(IsAtRest ? PausedMilliseconds : isCovered ? CoveredMilliseconds : 0);
        if (IsAtRest) ForgetTime();
        else if (!app.HasQuit) Step();
        return !app.HasQuit;
    }

    internal void KeepAwake(bool isAwake)
    {
        if (isAwake) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
    }

    bool IsAtRest => world.App is { IsPaused: true, IsLeaving: false };

    void Step()
    {
        var seconds = Elapsed();
        var isSeen = !isCovered && world.Clock.Frame % world.App.FramesForPicture == 0;
        try
        {
            world.Step(seconds, isSeen ? draw : null);
        }
        catch (Exception e)
        {
            Report(e);
        }
        if (isSeen) Present();
        Pace();
    }

    void Draw()
    {
        try
        {
            renderer!.Draw();
        }
        catch (Exception e)
        {
            Report(e);
        }
    }

    /// An error costs a frame, not the game. One that comes back each frame is told once.
    void Report(Exception e)
    {
        var error = e.ToString();
        if (error == lastError) return;
        lastError = error;
        Log.Error("Window", "A frame ended with an error.", e);
    }

    /// The system ends the game. From any thread: the game hears of it in its next frame. False when no window is open.
    public static bool RequestQuit()
    {
        var e = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_TERMINATING };
        return SDL_PushEvent(&e);
    }

    public void Dispose()
    {
        if (world is not null) world.App.Window = null;
        Close();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
