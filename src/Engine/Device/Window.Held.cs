using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Plays on while the player moves the window or changes its size, and lets the game save when Windows shuts down.</summary>
public sealed unsafe partial class Window
{
    /// <summary>The window with a game, for calls from the desktop.</summary>
    static Window? _playing;

    bool _isStepping;

    void FollowDesktop()
    {
        _playing = this;
        SDL_AddEventWatch(&OnEvent, 0);
        if (!OperatingSystem.IsWindows()) return;
        var window = SDL_GetPointerProperty(SDL_GetWindowProperties(_window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        _answerOfSDL = SetWindowLongPtr(window, Procedure, (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Answer);
    }

    void LeaveDesktop()
    {
        SDL_RemoveEventWatch(&OnEvent, 0);
        _playing = null;
    }

    /// <summary>While the player moves the window or changes its size, Windows and macOS don't return from `SDL_PollEvent`: without this, the game
    /// would stand still. SDL calls this for each event, on any thread,
    /// but asks for pictures at such times only on the window's own thread.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool OnEvent(nint data, SDL_Event* e)
    {
        const int WhileHeld = 1;
        if (e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == WhileHeld) _playing?.StepWhileHeld();
        return true;
    }

    void StepWhileHeld()
    {
        if (_isStepping || IsAtRest || _world.App.HasQuit) return;
        int width, height;
        SDL_GetWindowSizeInPixels(_window, &width, &height);
        if (_world.Screen.Size != new Vector2(width, height)) Resize();
        Step();
    }

    // ---- the end of a session: Windows tells the window, and ends the program as soon as that has answered

    const int Procedure = -4;
    const uint EndSession = 0x16;

    /// <summary>Less than Windows waits for an answer.</summary>
    static readonly TimeSpan _timeToAnswer = TimeSpan.FromSeconds(4);

    static nint _answerOfSDL;

    [UnmanagedCallersOnly]
    static nint Answer(nint window, uint message, nint first, nint second)
    {
        if (message == EndSession && first != 0) _playing?.PlayToEnd();
        return CallWindowProc(_answerOfSDL, window, message, first, second);
    }

    /// <summary>Lets the game save before it ends.</summary>
    void PlayToEnd()
    {
        var began = Stopwatch.GetTimestamp();
        _world.App.RequestQuit(isOrder: true);
        while (!_isStepping && !_world.App.HasQuit && Stopwatch.GetElapsedTime(began) < _timeToAnswer) Step();
    }

    /// <summary>Lets a copy of the game that runs already bring its window to the front:
    /// Windows allows that only to the program that the player uses just now.</summary>
    public static void LetOthersRaise()
    {
        if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(uint.MaxValue);
    }

    [LibraryImport("user32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AllowSetForegroundWindow(uint process);

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLongPtr(nint window, int what, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint first, nint second);
}
