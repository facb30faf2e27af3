using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine.Tests;

/// <summary>Tests a real window on a screen in memory. Only one such window may exist at a time.</summary>
[Collection("Device")]
public unsafe class WindowTests : IDisposable
{
    /// <summary>Writes down what the game sees, frame by frame.</summary>
    sealed class Witness : Component
    {
        public readonly StringBuilder Seen = new();

        protected override void OnUpdate()
        {
            var input = World.Input;
            var (x, y) = (input.PointerPosition.X, input.PointerPosition.Y);
            if (input.WentDown) Seen.Append($"down {x},{y} ");
            if (input is { IsPointerDown: true, WentDown: false }) Seen.Append($"held {x},{y} ");
            if (input.WentUp) Seen.Append(x < -1000 ? "up nowhere " : $"up {x},{y} ");
            if (input.Wheel != 0) Seen.Append($"wheel {input.Wheel} ");
            foreach (var key in input.Keys) Seen.Append($"{key.Modifiers}+{key.Key}{(key.IsRepeat ? " again" : "")} ");
            foreach (var text in input.Texts) Seen.Append($"'{text}' ");
            Seen.Append("| ");
        }
    }

    readonly World _world = new(1);
    readonly Window _window;
    readonly Witness _witness;

    public WindowTests()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        // Ask for OpenGL, as on a computer with a graphics card, which test machines lack.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "opengl"u8);
        _window = new("Test");
        _window.Show(new WindowPlace(0, 0, 400, 700));
        _window.Play(_world);
        _world.App.FrameRate = 10000;
        Frames(2);
        _witness = new Node(_world).Add<Witness>();
    }

    public void Dispose()
    {
        _window.Dispose();
        _world.Dispose();
    }

    string Frames(int count)
    {
        for (var i = 0; i < count; i++) _window.Frame();
        return _witness?.Seen.ToString() ?? "";
    }

    static void Push(SDL_EventType type) => Push(new SDL_Event { type = (uint)type });
    static void Push(SDL_Event e) => SDL_PushEvent(&e);

    static void Move(float x, float y) =>
        Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = x, y = y } });

    static void Press(float x, float y, int button = SDL_BUTTON_LEFT) =>
        Push(new SDL_Event { button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, x = x, y = y, button = (byte)button } });

    static void Release(float x, float y) =>
        Push(new SDL_Event { button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, x = x, y = y, button = SDL_BUTTON_LEFT } });

    static void Key(SDL_Keycode key, SDL_Keymod modifiers = SDL_Keymod.SDL_KMOD_NONE, bool repeat = false) =>
        Push(new SDL_Event { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key, mod = modifiers, repeat = repeat } });

    static void Type(ReadOnlySpan<byte> text)
    {
        fixed (byte* start = text) Push(new SDL_Event { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = start } });
    }

    [Fact]
    public void A_drag_goes_on_outside_the_window()
    {
        Press(100, 650);
        Move(200, 600);
        Move(-50, 400);
        Release(-50, 400);
        Assert.Equal("down 100,50 | up -50,300 | | ", Frames(3));
    }

    [Fact]
    public void Fast_clicks_in_a_slow_frame_are_all_seen_where_they_were()
    {
        Press(10, 690);
        Release(10, 690);
        Move(300, 100);
        Press(300, 100);
        Release(300, 100);
        Move(50, 50);
        Assert.Equal("down 10,10 | up 10,10 | down 300,600 | up 300,600 | | ", Frames(5));
    }

    [Theory]
    [InlineData(0.1, "down 10,10 | up 10,10 | down 300,600 | held 300,600 | up 300,600 | ")]
    [InlineData(2, "down 10,10 | up nowhere | down 300,600 | held 300,600 | up 300,600 | ")]
    public void The_newest_finger_is_the_pointer_and_a_quick_tap_before_it_counts(double seconds, string expected)
    {
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 1, 10, 690);
        Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, 2, 300, 100);
        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 1, 10, 690);
        Touch(SDL_EventType.SDL_EVENT_FINGER_UP, 2, 300, 100);
        Assert.Equal(expected, Frames(5));

        void Touch(SDL_EventType type, ulong finger, float x, float y) => Push(new SDL_Event
        {
            tfinger = new()
            {
                type = type, windowID = (SDL_WindowID)1, fingerID = (SDL_FingerID)finger, timestamp = (ulong)(finger * seconds * 1e9),
                x = x / 400, y = y / 700,
            },
        });
    }

    [Fact]
    public void A_press_ends_without_a_click_when_the_window_loses_the_focus()
    {
        Press(100, 650);
        Push(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST);
        Assert.Equal("down 100,50 | up nowhere | ", Frames(2));
        Assert.False(_world.App.HasFocus);
    }

    [Fact]
    public void Keys_and_text_arrive_in_order()
    {
        Type("aß€"u8);
        Key(SDL_Keycode.SDLK_BACKSPACE, repeat: true);
        Type("b"u8);
        Key(SDL_Keycode.SDLK_Z, SDL_Keymod.SDL_KMOD_LCTRL);
        Assert.Equal("None+Backspace again 'aß€' | Control+Z 'b' | ", Frames(2));
    }

    [Fact]
    public void The_system_sends_letters_while_a_field_is_in_focus()
    {
        using var windows = SDL_GetWindows();
        var field = new Node(_world).Add<InputField>();
        field.Focus();
        Frames(1);
        Assert.True(SDL_TextInputActive(windows![0]));
        field.Unfocus();
        Frames(1);
        Assert.False(SDL_TextInputActive(windows[0]));
    }

    [Fact]
    public void Text_that_an_input_method_has_not_finished_is_seen_but_not_typed()
    {
        new Node(_world).Add<Camera>();
        var node = new Node(_world, "", new Node(_world).Add<Canvas>().Node);
        node.AddRect().Size = new(300, 100);
        node.WorldPosition = new(200, 350);
        var field = node.Add<InputField>();
        field.Focus();
        using var surface = new MemorySurface(400, 700);
        using var renderer = new Renderer(_world, surface);
        Assert.NotEqual(Compose(""u8), Compose("한"u8));
        Assert.Equal("", field.Value);

        byte[] Compose(ReadOnlySpan<byte> text)
        {
            fixed (byte* start = text) Push(new SDL_Event { edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = start } });
            Frames(1);
            renderer.Draw();
            return surface.ToPng();
        }
    }

    [Fact]
    public void The_mouse_wheel_scrolls_and_the_right_button_does_nothing()
    {
        Push(new SDL_Event { wheel = new() { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = -2 } });
        Press(0, 0, SDL_BUTTON_RIGHT);
        Assert.Equal("wheel -2 | ", Frames(1));
    }

    [Fact]
    public void The_screen_of_the_game_takes_the_size_of_the_window()
    {
        Assert.Equal(new Vector2(400, 700), _world.Screen.Size);
        SDL_Window* found = SDL_GetWindows()![0];
        SDL_SetWindowSize(found, 500, 800);
        Frames(2);
        Assert.Equal(new Vector2(500, 800), _world.Screen.Size);
        Assert.Equal((500, 800), (_window.Place.Width, _window.Place.Height));
    }

    [Fact]
    public void A_request_to_quit_lets_the_game_finish_first()
    {
        var asked = 0;
        _world.App.QuitRequested += () => asked++;
        Push(SDL_EventType.SDL_EVENT_QUIT);
        Assert.True(_window.Frame());
        Assert.True(_window.Frame());
        Assert.Equal(1, asked);
        _world.App.Quit();
        Assert.False(_window.Frame());
    }

    [Fact]
    public void A_request_to_quit_ends_a_game_without_a_listener_at_once()
    {
        Push(SDL_EventType.SDL_EVENT_QUIT);
        Assert.False(_window.Frame());
    }

    [Fact]
    public void The_game_goes_on_after_an_error_in_a_frame()
    {
        _world.Screen.Resized += () => throw new InvalidOperationException("on purpose");
        SDL_SetWindowSize(SDL_GetWindows()![0], 500, 800);
        Assert.True(_window.Frame());
        Assert.True(_window.Frame());
        Assert.Equal(new Vector2(500, 800), _world.Screen.Size);
    }

    [Fact]
    public void Time_stands_still_while_the_game_is_paused()
    {
        var frame = _world.Clock.Frame;
        _world.App.Pause(true);
        Push(SDL_EventType.SDL_EVENT_USER);
        Frames(1);
        Assert.Equal(frame, _world.Clock.Frame);
        _world.App.Pause(false);
        Frames(1);
        Assert.Equal(frame + 1, _world.Clock.Frame);
    }

    [Fact]
    public void A_frame_at_rest_makes_no_garbage()
    {
        new Node(_world).Add<Camera>();
        _witness.Destroy();
        Frames(100);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++) _window.Frame();
        }));
    }
}
