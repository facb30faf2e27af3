using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The window that shows a world, and passes on what pointer, keys and desktop do.</summary>
public sealed unsafe partial class Window : IDisposable
{
    /// <summary>Milliseconds that a frame waits for events while nothing can be seen: paused, or only covered by other windows.</summary>
    const int PausedMilliseconds = 250, CoveredMilliseconds = 100;

    /// <summary>If more time than this lies between two frames, the computer has slept.</summary>
    static readonly TimeSpan _sleepGap = TimeSpan.FromSeconds(10);

    readonly Action _draw;
    World _world = null!;
    bool _isCovered;
    string _lastError = "";

    /// <summary>Makes a hidden window: `Show` shows it, and `Play` gives it a game.</summary>
    public Window(string title)
    {
        _draw = Draw;
        SDL_SetAppMetadata(title, null, title.ToLowerInvariant().Replace(' ', '-'));
        // Let a click that brings the window to the front also press what it hits.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // Fingers have events of their own. A pen is a mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        // Let text fields show what an input method has not finished. Windows does that itself.
        if (!OperatingSystem.IsWindows()) SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new NoScreenException();
        ForgiveFailedRequests();
        Open(title);
        SDL_EnableScreenSaver();
    }

    /// <summary>Makes this the world that the window shows and this thread plays.</summary>
    public void Play(World world)
    {
        _world = world;
        world.Enter();
        world.App.Window = this;
        Resize();
        FollowDesktop();
    }

    /// <summary>Runs one frame: handles events, steps the world, shows it, and waits until the next frame is due.
    /// Returns false when the game has ended.</summary>
    public bool Frame()
    {
        var app = _world.App;
        HandleEvents(IsAtRest ? PausedMilliseconds : _isCovered ? CoveredMilliseconds : 0);
        if (_isForgotten != IsForgotten) UpdateVisibility();
        if (IsAtRest) ForgetTime();
        else if (!app.HasQuit) Step();
        return !app.HasQuit;
    }

    internal void KeepAwake(bool isAwake)
    {
        if (isAwake) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
    }

    bool IsAtRest => _world.App is { IsPaused: true, IsLeaving: false, GoesOnPaused: false };

    void Step()
    {
        _isStepping = true;
        var seconds = Elapsed();
        var isSeen = !_isCovered && _world.Clock.Frame % _world.App.FramesForPicture == 0;
        try
        {
            _world.Step(seconds, isSeen ? _draw : null);
        }
        catch (Exception e)
        {
            Report(e);
        }
        if (isSeen)
        {
            AskWhetherSeen();
            Present();
        }
        Pace();
        _isStepping = false;
    }

    void Draw()
    {
        try
        {
            _renderer!.Draw();
        }
        catch (Exception e)
        {
            Report(e);
        }
    }

    /// <summary>Logs an error that ended a frame; the game goes on. An error that comes back in each frame is logged once.</summary>
    void Report(Exception e)
    {
        var error = e.ToString();
        if (error == _lastError) return;
        _lastError = error;
        Log.Error("Window", "A frame ended with an error.", e);
    }

    /// <summary>Tells the game in its next frame that the system ends it. Safe from any thread. Returns false if no window is open.</summary>
    public static bool RequestQuit()
    {
        var e = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_TERMINATING };
        return SDL_PushEvent(&e);
    }

    public void Dispose()
    {
        if (_world is not null)
        {
            LeaveDesktop();
            _world.App.Window = null;
        }
        Close();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
