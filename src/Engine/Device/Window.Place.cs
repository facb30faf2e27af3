using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    /// At first a portrait that leaves some of the desktop free.
    const float FirstHeight = 0.85f, FirstShape = 9f / 16;
    const int LeastWidth = 270, LeastHeight = 480;

    /// Width by height. Nobody pulls it narrower: it would be mostly sky.
    const float Narrowest = 0.45f;

    /// How much of a window must be on a screen to be seized with the pointer.
    const int Grip = 80;

    WindowPlace place;

    /// Where to open it next time.
    public WindowPlace Place => place with { State = State };

    WindowState State => SDL_GetWindowFlags(window) switch
    {
        var flags when flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) => WindowState.FullScreen,
        var flags when flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) => WindowState.Maximized,
        _ => WindowState.Normal,
    };

    /// Else in the middle.
    static WindowPlace FindPlace(WindowPlace? last)
    {
        if (last is { } known && FindOnScreen(known) is { } found) return found;
        SDL_Rect free;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free)) free = new() { w = 540, h = 960 };
        var height = (int)Math.Min(free.h * FirstHeight, free.w / FirstShape);
        var (width, state) = ((int)(height * FirstShape), WindowState.Normal);
        if (last is { } wanted) (width, height, state) = (Math.Min(wanted.Width, free.w), Math.Min(wanted.Height, free.h), wanted.State);
        return new(free.x + (free.w - width) / 2, free.y + (free.h - height) / 2, width, height, state);
    }

    /// Moved wholly onto the screen where its upper edge can be seized. None when there is no such screen.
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

    /// At its last place, if that is still on a screen.
    public void Show(WindowPlace? last = null)
    {
        place = FindPlace(last);
        SDL_SetWindowMinimumSize(window, LeastWidth, LeastHeight);
        SDL_SetWindowAspectRatio(window, Narrowest, 0);
        SDL_SetWindowSize(window, place.Width, place.Height);
        SDL_SetWindowPosition(window, place.X, place.Y);
        SDL_ShowWindow(window);
        if (place.State == WindowState.Maximized) SDL_MaximizeWindow(window);
        if (place.State == WindowState.FullScreen) SDL_SetWindowFullscreen(window, true);
    }

    void SwitchFullScreen() => SDL_SetWindowFullscreen(window, State != WindowState.FullScreen);

    /// Only what the player chose for the plain window is kept.
    void KeepPlace()
    {
        if (State != WindowState.Normal || world.App.IsPaused) return;
        int x, y, width, height;
        SDL_GetWindowPosition(window, &x, &y);
        SDL_GetWindowSize(window, &width, &height);
        place = new(x, y, width, height);
    }
}
