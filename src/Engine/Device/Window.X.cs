using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    /// <summary>Keeps Xlib from ending the program when a request fails. Some fail by chance: the desktop may take away the frame round our window at
    /// any time, and where OpenGL is broken, asking for it fails, too. Call this each time after video was started.</summary>
    static void ForgiveFailedRequests()
    {
        if (SDL_GetCurrentVideoDriver() != "x11") return;
        XSetErrorHandler(&OnFailedRequest);
        XSetIOErrorHandler(&OnLostScreen);
    }

    /// <summary>Called when the connection to the screen is lost, after which Xlib always ends the program. Ends it at once instead: Xlib's way would
    /// unload libraries that other threads still use.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int OnLostScreen(nint display)
    {
        Log.Warning("Window", "The screen is gone, and the game ends.");
        EndAtOnce(1);
        return 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int OnFailedRequest(nint display, XError* error)
    {
        Log.Info("Window", $"Request {error->Request} of X failed: {error->Code}.");
        return 0;
    }

    [StructLayout(LayoutKind.Sequential)]
    struct XError
    {
        public int Type;
        public nint Display;
        public nuint Resource, Serial;
        public byte Code, Request, Minor;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, XError*, int> handler);

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    [LibraryImport("libc", EntryPoint = "_exit")]
    private static partial void EndAtOnce(int exitCode);
}
