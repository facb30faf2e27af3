using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    const SDL_WindowFlags Usual =
        SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;

    const int IconSize = 128;

    SDL_Window* _window;
    SDL_GLContextState* _context;
    Surface? _surface;
    Renderer? _renderer;
    string _card = "";

    internal string Graphics => $"{(_context is null ? "processor" : "OpenGL")}, {(_card == "" ? "unknown" : _card)}";

    /// <summary>Names of OpenGL drivers without a graphics card. They compute pixels on the processor,
    /// ten times slower than drawing without OpenGL.</summary>
    static readonly string[] _softwareDrivers = ["llvmpipe", "softpipe", "Software Rasterizer", "SwiftShader", "GDI Generic", "Basic Render",
        "Software Renderer"];

    /// <summary>Opens the window. With a graphics card, OpenGL draws the game, through GLX or else through EGL;
    /// without one, the processor draws it into memory.</summary>
    void Open(string title)
    {
        if (TryGl(title, out var hasCard)) return;
        // Try again with EGL, which only Linux has. This restarts SDL's video: on Windows, no window would open after that.
        if (hasCard && OperatingSystem.IsLinux())
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            SDL_SetHint(SDL_HINT_VIDEO_FORCE_EGL, "1"u8);
            SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            ForgiveFailedRequests();
            if (TryGl(title, out _)) return;
        }
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        _window = SDL_CreateWindow(title, LeastWidth, LeastHeight, Usual);
        if (_window is null) throw new NoScreenException();
        Log.Info("Window", "There is no OpenGL with a graphics card: the processor draws the game.");
    }

    /// <summary>Opens the window with OpenGL. Returns false if that fails, or if there is no graphics card, which only OpenGL itself can tell. With
    /// SDL_FRAMEBUFFER_ACCELERATION=opengl, the card doesn't matter.</summary>
    bool TryGl(string title, out bool hasCard)
    {
        hasCard = true;
        AskForVersion(3, 3, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        _window = SDL_CreateWindow(title, LeastWidth, LeastHeight, Usual | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        if (_window is null) return false;
        _context = SDL_GL_CreateContext(_window);
        if (_context is null)
        {
            // Cards of before 2012, and those of some small computers, only know older versions. These are enough.
            AskForVersion(2, 1, 0);
            _context = SDL_GL_CreateContext(_window);
        }
        if (_context is not null)
        {
            _card = NameOfCard();
            hasCard = SDL_GetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION) == "opengl" || !_softwareDrivers.Any(_card.Contains);
            if (hasCard) _surface = GlSurface.Create(static name => SDL_GL_GetProcAddress(name), LeastWidth, LeastHeight);
        }
        if (_surface is null) Close();
        return _surface is not null;
    }

    static void AskForVersion(int major, int minor, int profile)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, major);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, minor);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, profile);
    }

    /// <summary>Fills the window with a landscape until the game draws.</summary>
    public void Cover(Picture landscape)
    {
        // Skip the first frame: it still has the size at which the window was made.
        if (_context is not null) SDL_GL_SwapWindow(_window);
        FitSurface();
        _surface!.Cover(landscape);
        Present();
    }

    /// <summary>Returns the name of the graphics card; empty if the driver is broken.</summary>
    static string NameOfCard()
    {
        const uint Renderer = 0x1F01;
        var getString = (delegate* unmanaged<uint, byte*>)SDL_GL_GetProcAddress("glGetString"u8);
        return getString is null ? "" : Marshal.PtrToStringUTF8((nint)getString(Renderer)) ?? "";
    }

    void Resize()
    {
        FitSurface();
        _renderer ??= new(_world, _surface!);
        _world.Screen.Size = _surface!.Size;
    }

    void FitSurface()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(_window, &width, &height);
        if (_surface is GlSurface gl)
        {
            if (gl.Size != new Vector2(width, height)) gl.Resize(width, height);
        }
        else
        {
            // A window of another size has other memory: replace everything that draws into the old one.
            _renderer?.Dispose();
            _renderer = null;
            _surface?.Dispose();
            var memory = SDL_GetWindowSurface(_window);
            _surface = new MemorySurface(memory->w, memory->h, memory->pixels, memory->pitch);
        }
    }

    void Present()
    {
        if (_context is not null) SDL_GL_SwapWindow(_window);
        else SDL_UpdateWindowSurface(_window);
    }

    void Close()
    {
        _renderer?.Dispose();
        _surface?.Dispose();
        if (_context is not null) SDL_GL_DestroyContext(_context);
        DropQuestion();
        SDL_DestroyWindow(_window);
        (_renderer, _surface) = (null, null);
        _context = null;
        _window = null;
    }

    /// <summary>Draws the icon on another thread, so that the first frame does not wait for it.</summary>
    public void SetIcon(Picture picture) => _world.RunJob(() => picture.ToPixels(IconSize, IconSize), pixels =>
    {
        fixed (byte* start = pixels)
        {
            var icon = SDL_CreateSurfaceFrom(IconSize, IconSize, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)start, IconSize * 4);
            SDL_SetWindowIcon(_window, icon);
            SDL_DestroySurface(icon);
        }
    });
}
