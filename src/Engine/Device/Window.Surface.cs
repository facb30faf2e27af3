using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    const SDL_WindowFlags Usual = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;

    SDL_GLContextState* context;

    /// With OpenGL through GLX if it is there, else through EGL, else by drawing into memory.
    void Open(string title)
    {
        if (TryGl(title)) return;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_SetHint(SDL_HINT_VIDEO_FORCE_EGL, "1"u8);
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        if (TryGl(title)) return;
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        window = SDL_CreateWindow(title, place.Width, place.Height, Usual);
        if (window is null) throw new InvalidOperationException($"No window can be opened: {SDL_GetError()}");
        Log.Info("Window", "Without OpenGL the game is drawn by the processor.");
    }

    bool TryGl(string title)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
        window = SDL_CreateWindow(title, place.Width, place.Height, Usual | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        if (window is null) return false;
        context = SDL_GL_CreateContext(window);
        if (context is not null) return true;
        Close();
        return false;
    }

    void Resize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        world.Screen.Size = new(width, height);
    }

    void Present()
    {
        if (context is not null) SDL_GL_SwapWindow(window);
        else SDL_UpdateWindowSurface(window);
    }

    void Close()
    {
        if (context is not null) SDL_GL_DestroyContext(context);
        context = null;
        SDL_DestroyWindow(window);
        window = null;
    }
}
