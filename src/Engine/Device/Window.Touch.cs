using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Makes the newest finger on the screen the pointer.</summary>
public sealed unsafe partial class Window
{
    /// <summary>Longest time that a finger is down for a tap.</summary>
    const ulong LongestTap = 3 * Second / 10;

    SDL_FingerID _finger;
    ulong _touchedAt;

    /// <summary>A finger that becomes the pointer in the next frame, because this one ends the press of the finger before.</summary>
    SDL_TouchFingerEvent? _nextFinger;

    void Touch(SDL_TouchFingerEvent e)
    {
        int width, height;
        SDL_GetWindowSize(_window, &width, &height);
        var (input, place) = (_world.Input, ToScreen(e.x * width, e.y * height));
        switch (e.type)
        {
            case SDL_EventType.SDL_EVENT_FINGER_DOWN when input.IsPointerDown:
                // Quick thumbs overlap: a tap counts, but not a finger that rests on the screen.
                if (e.timestamp - _touchedAt < LongestTap) input.ReleasePointer(input.PointerPosition);
                else input.LosePointer();
                _nextFinger = e;
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                (_finger, _touchedAt) = (e.fingerID, e.timestamp);
                FinishText();
                input.PressPointer(place);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION when e.fingerID == _finger:
                input.MovePointer(place);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP when e.fingerID == _finger:
                input.ReleasePointer(place);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED when e.fingerID == _finger:
                input.LosePointer();
                break;
        }
    }

    bool TouchWithNextFinger()
    {
        if (_nextFinger is not { } e) return false;
        _nextFinger = null;
        Touch(e);
        return true;
    }
}
