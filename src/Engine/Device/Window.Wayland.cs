using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Lets the game rest on Wayland while nobody can see it. There, no event tells that a window is minimised. But the desktop says when it
/// wants the next picture, and of a window that can't be seen it wants none.</summary>
public sealed unsafe partial class Window
{
    /// <summary>Seconds after which a desktop that has not answered wants no picture. A busy one may be late.</summary>
    const double Patience = 3;

    static readonly nint* _listener = (nint*)NativeMemory.Alloc((nuint)sizeof(nint));

    /// <summary>The open question when the next picture is wanted; 0 if there is none.</summary>
    nint _question;
    double _askedAt;
    bool _isForgotten;

    bool IsForgotten => _isCovered && WaylandSurface != 0 || _question != 0 && !HasKeys && _world.Clock.RealNow - _askedAt > Patience;

    /// <summary>True while the window gets the player's keys: then it can be seen.</summary>
    bool HasKeys => (SDL_GetWindowFlags(_window) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;

    /// <summary>0 on other systems.</summary>
    nint WaylandSurface => SDL_GetPointerProperty(SDL_GetWindowProperties(_window), SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER, 0);

    /// <summary>Sends the question together with the next picture. Automatic players don't ask: they go on while other windows cover them.</summary>
    void AskWhetherSeen()
    {
        const uint Frame = 3;
        if (_question != 0 || HasKeys || _world.App.FramesForPicture > 1 || WaylandSurface is not (not 0 and var surface)) return;
        nint argument = 0;
        var kind = NativeLibrary.GetExport(NativeLibrary.Load("libwayland-client.so.0"), "wl_callback_interface");
        _question = Request(surface, Frame, &argument, kind);
        *_listener = (nint)(delegate* unmanaged[Cdecl]<nint, nint, uint, void>)&OnAnswer;
        AddListener(_question, _listener, 0);
        _askedAt = _world.Clock.RealNow;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnAnswer(nint data, nint question, uint time) => _playing?.DropQuestion();

    void DropQuestion()
    {
        if (_question != 0) Destroy(_question);
        _question = 0;
    }

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_proxy_marshal_array_constructor")]
    private static partial nint Request(nint proxy, uint request, nint* arguments, nint kind);

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_proxy_add_listener")]
    private static partial int AddListener(nint proxy, nint* listener, nint data);

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_proxy_destroy")]
    private static partial void Destroy(nint proxy);
}
