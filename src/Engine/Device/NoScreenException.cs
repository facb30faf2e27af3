using System.Runtime.InteropServices;

namespace Engine;

/// Thrown if there is no screen to open a window on.
public sealed class NoScreenException() : Exception($"There is no screen to open a window on: {Why}")
{
    static string Why => OperatingSystem.IsLinux() && !NativeLibrary.TryLoad("libXext.so.6", out _)
        ? "this system lacks libXext (Debian and Ubuntu: sudo apt-get install libxext6)." : $"{SDL.SDL3.SDL_GetError()}";
}
