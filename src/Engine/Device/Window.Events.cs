using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    /// <summary>The modifier key for copy and paste.</summary>
    static readonly SDL_Keymod _control = OperatingSystem.IsMacOS() ? SDL_Keymod.SDL_KMOD_GUI : SDL_Keymod.SDL_KMOD_CTRL;

    InputField? _typing;

    void HandleEvents(int milliseconds)
    {
        FollowTyping();
        if (TouchWithNextFinger()) return;
        SDL_Event e;
        for (var any = milliseconds > 0 ? SDL_WaitEventTimeout(&e, milliseconds) : SDL_PollEvent(&e); any; any = SDL_PollEvent(&e))
        {
            try
            {
                Handle(in e);
            }
            catch (Exception error)
            {
                Report(error);
            }
            if (EndsFrame(in e)) return;
        }
    }

    /// <summary>True if all later events must wait for the next frame. So the game sees the pointer at the place where it was pressed, and an editing
    /// key, such as Backspace, in the right order with the letters around it.</summary>
    static bool EndsFrame(in SDL_Event e) => e.Type switch
    {
        SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP => true,
        SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_UP => true,
        SDL_EventType.SDL_EVENT_KEY_DOWN => KeyOf(e.key.key) is not Key.None and (< Key.A or > Key.Z) || (e.key.mod & _control) != 0,
        _ => false,
    };

    void Handle(in SDL_Event e)
    {
        var (app, input) = (_world.App, _world.Input);
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                input.MovePointer(ToScreen(e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.button == SDL_BUTTON_LEFT:
                FinishText();
                input.PressPointer(ToScreen(e.button.x, e.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.button == SDL_BUTTON_LEFT:
                input.ReleasePointer(ToScreen(e.button.x, e.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                input.TurnWheel(e.wheel.y);
                break;
            // Fingers on a touch pad have no window.
            case >= SDL_EventType.SDL_EVENT_FINGER_DOWN and <= SDL_EventType.SDL_EVENT_FINGER_CANCELED when e.tfinger.windowID != 0:
                Touch(e.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE when !input.IsPointerDown:
                input.LosePointer();
                break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                Press(e.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                input.Type(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                input.Compose(e.edit.GetText() ?? "");
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                Resize();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESIZED or SDL_EventType.SDL_EVENT_WINDOW_MOVED:
                NotePlace();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_CHANGED or SDL_EventType.SDL_EVENT_DISPLAY_CURRENT_MODE_CHANGED:
                SetPace();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                // A switch to a text console and back loses pictures of some graphics cards.
                _renderer?.RenewCopies();
                app.Focus(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                // Type it now: a window without the focus gets no text.
                if (input.Unfinished != "") input.Type(input.Unfinished);
                input.Compose("");
                input.LosePointer();
                app.Focus(false);
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_ADDED when !e.adevice.recording:
                app.AddSoundDevice();
                break;
            case SDL_EventType.SDL_EVENT_DROP_FILE or SDL_EventType.SDL_EVENT_DROP_TEXT:
                app.Receive(Marshal.PtrToStringUTF8((nint)e.drop.data) ?? "");
                break;
            case SDL_EventType.SDL_EVENT_QUIT:
                app.RequestQuit();
                break;
            case SDL_EventType.SDL_EVENT_TERMINATING:
                app.RequestQuit(isOrder: true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                DropQuestion();
                UpdateVisibility();
                break;
            case >= SDL_EventType.SDL_EVENT_WINDOW_FIRST and <= SDL_EventType.SDL_EVENT_WINDOW_LAST:
                UpdateVisibility();
                break;
        }
    }

    /// <summary>Brings the window to the front, also if it was minimised.</summary>
    internal void Raise()
    {
        if (SDL_GetWindowFlags(_window).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) SDL_RestoreWindow(_window);
        SDL_RaiseWindow(_window);
    }

    void UpdateVisibility()
    {
        var flags = SDL_GetWindowFlags(_window);
        _isCovered = flags.HasFlag(SDL_WindowFlags.SDL_WINDOW_OCCLUDED);
        _isForgotten = IsForgotten;
        _world.App.Pause((flags & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN)) != 0 || _isForgotten);
    }

    /// <summary>Converts the window's units, y down, to the screen's pixels, y up.</summary>
    Vector2 ToScreen(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(_window);
        return new(x * density, _world.Screen.Size.Y - y * density);
    }

    /// <summary>Turns on the system's text input while a text field has the focus: for composed letters, with suggestions beside the field. At other
    /// times the text input would disturb the game's keys.</summary>
    void FollowTyping()
    {
        var field = InputField.Focused(_world);
        if (field == _typing) return;
        _typing = field;
        _world.Input.Compose("");
        if (field is null)
        {
            SDL_StopTextInput(_window);
            return;
        }
        var (box, density) = (field.WorldBounds, SDL_GetWindowPixelDensity(_window));
        var area = new SDL_Rect
        {
            x = (int)(box.X / density),
            y = (int)((_world.Screen.Size.Y - box.Top) / density),
            w = (int)(box.Width / density),
            h = (int)(box.Height / density),
        };
        SDL_SetTextInputArea(_window, &area, 0);
        SDL_StartTextInput(_window);
    }

    /// <summary>Lets the input method type what it has not finished: the player may press a button that uses the text.</summary>
    void FinishText()
    {
        if (_world.Input.Unfinished == "") return;
        _world.Input.Compose("");
        SDL_StopTextInput(_window);
        SDL_StartTextInput(_window);
    }

    void Press(SDL_KeyboardEvent e)
    {
        var modifiers = (e.mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0 ? KeyModifiers.Shift : KeyModifiers.None;
        if ((e.mod & _control) != 0) modifiers |= KeyModifiers.Control;
        if ((e.mod & SDL_Keymod.SDL_KMOD_ALT) != 0) modifiers |= KeyModifiers.Alt;
        var key = KeyOf(e.key);
        if (key == Key.F11 || key == Key.Return && modifiers == KeyModifiers.Alt)
        {
            if (!e.repeat) SwitchFullScreen();
        }
        else if (key != Key.None) _world.Input.PressKey(key, modifiers, e.repeat);
    }

    static Key KeyOf(SDL_Keycode key) => key switch
    {
        SDL_Keycode.SDLK_ESCAPE => Key.Escape,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Return,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_F11 => Key.F11,
        SDL_Keycode.SDLK_F12 => Key.F12,
        SDL_Keycode.SDLK_LEFTBRACKET => Key.LeftBracket,
        SDL_Keycode.SDLK_RIGHTBRACKET => Key.RightBracket,
        SDL_Keycode.SDLK_BACKSLASH => Key.Backslash,
        SDL_Keycode.SDLK_A => Key.A,
        SDL_Keycode.SDLK_C => Key.C,
        SDL_Keycode.SDLK_F => Key.F,
        SDL_Keycode.SDLK_V => Key.V,
        SDL_Keycode.SDLK_X => Key.X,
        SDL_Keycode.SDLK_Z => Key.Z,
        >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.Digit0 + (int)(key - SDL_Keycode.SDLK_0),
        SDL_Keycode.SDLK_KP_0 => Key.Digit0,
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => Key.Digit1 + (int)(key - SDL_Keycode.SDLK_KP_1),
        _ => Key.None,
    };
}
