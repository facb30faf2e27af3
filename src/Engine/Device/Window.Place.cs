using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    /// <summary>Size of the window at the first start. `FirstHeight`: part of the desktop's height. `FirstAspect`: width divided by height.</summary>
    const float FirstHeight = 0.85f, FirstAspect = 9f / 16;
    const int LeastWidth = 270, LeastHeight = 480;

    /// <summary>Smallest width divided by height that the player can give the window: a narrower one would be mostly sky.</summary>
    const float MinAspect = 0.45f;

    /// <summary>Length of a window's upper edge that must be on a screen, so that the pointer can seize it.</summary>
    const int Grip = 80;

    WindowPlace _place;

    /// <summary>Place and state of the window, to be saved for the next start.</summary>
    public WindowPlace Place => _place with { State = State };

    WindowState State => SDL_GetWindowFlags(_window) switch
    {
        var flags when flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) => WindowState.FullScreen,
        var flags when flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) => WindowState.Maximized,
        _ => WindowState.Normal,
    };

    /// <summary>Returns the last place if it is still on a screen, else one in the middle of the main screen.</summary>
    static WindowPlace FindPlace(WindowPlace? last)
    {
        if (last is { } known && FindOnScreen(known) is { } found) return found;
        SDL_Rect free;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free)) free = new() { w = 540, h = 960 };
        var height = (int)Math.Min(free.h * FirstHeight, free.w / FirstAspect);
        var (width, state) = ((int)(height * FirstAspect), WindowState.Normal);
        if (last is { } wanted) (width, height, state) = (Math.Min(wanted.Width, free.w), Math.Min(wanted.Height, free.h), wanted.State);
        return new(free.x + (free.w - width) / 2, free.y + (free.h - height) / 2, width, height, state);
    }

    /// <summary>Returns the place, moved wholly onto the screen where its upper edge can be seized. Null if there is no such screen.</summary>
    static WindowPlace? FindOnScreen(WindowPlace place)
    {
        using var displays = SDL_GetDisplays();
        if (displays is null) return null;
        var top = new SDL_Rect { x = place.X, y = place.Y, w = place.Width, h = Grip };
        for (var i = 0; i < displays.Count; i++)
        {
            SDL_Rect free, seen;
            if (SDL_GetDisplayUsableBounds(displays[i], &free) && SDL_GetRectIntersection(&top, &free, &seen) && seen.w >= Grip && seen.h >= Grip / 2)
                return place.Within(free.x, free.y, free.w, free.h);
        }
        return null;
    }

    /// <summary>Shows the window at its last place if that is still on a screen, else in the middle.</summary>
    public void Show(WindowPlace? last = null)
    {
        _place = FindPlace(last);
        SDL_SetWindowMinimumSize(_window, LeastWidth, LeastHeight);
        SDL_SetWindowAspectRatio(_window, MinAspect, 0);
        SDL_SetWindowSize(_window, _place.Width, _place.Height);
        SDL_SetWindowPosition(_window, _place.X, _place.Y);
        SDL_ShowWindow(_window);
        if (_place.State == WindowState.Maximized) SDL_MaximizeWindow(_window);
        if (_place.State == WindowState.FullScreen) SDL_SetWindowFullscreen(_window, true);
    }

    void SwitchFullScreen() => SDL_SetWindowFullscreen(_window, State != WindowState.FullScreen);

    /// <summary>Notes the window's place and size, but not those of a maximised, full-screen or minimised window.</summary>
    void NotePlace()
    {
        if (State != WindowState.Normal || _world.App.IsPaused) return;
        int x, y, width, height;
        SDL_GetWindowPosition(_window, &x, &y);
        SDL_GetWindowSize(_window, &width, &height);
        _place = new(x, y, width, height);
    }
}
