using System.Runtime.InteropServices;
using Engine;
using SDL;

namespace Fernwick.Desktop.Tests;

/// <summary>A program with a window that prints a line for each event.</summary>
sealed partial class Witness : Component
{
    static void Main()
    {
        // Draw as with a graphics card, which no test machine has.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_FRAMEBUFFER_ACCELERATION, "opengl"u8);
        using var world = new World();
        using var window = new Window("Witness");
        window.Show(WindowPlace.ParseSize("400x700"));
        window.Play(world);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, static signal => signal.Cancel = Window.RequestQuit());
        world.Screen.Resized += () => Console.WriteLine($"size {world.Screen.Size.X}x{world.Screen.Size.Y}");
        world.App.Paused += paused => Console.WriteLine(paused ? "paused" : "resumed");
        world.App.QuitRequested += () =>
        {
            Console.WriteLine("quit requested");
            world.App.Quit();
        };
        new Node(world).Add<Witness>();
        var field = new Node(world).Add<InputField>();
        field.Changed += text => Console.WriteLine($"typed {text}");
        field.Focus();
        while (window.Frame()) { }
        Console.WriteLine("ended");
    }

    protected override void OnStart() => Console.WriteLine("started");

    protected override void OnUpdate()
    {
        var input = World.Input;
        if (input.WentDown) Console.WriteLine($"down {input.PointerPosition.X},{input.PointerPosition.Y}");
        if (input.WentUp) Console.WriteLine($"up {input.PointerPosition.X},{input.PointerPosition.Y}");
        foreach (var key in input.Keys)
        {
            if (key.Key == Key.Delete) ShowNoWindow();
            Console.WriteLine($"key {key.Key}");
        }
    }

    /// <summary>Asks the screen for a window that isn't there.</summary>
    static void ShowNoWindow()
    {
        var display = XOpenDisplay(0);
        XMapWindow(display, 1);
        XSync(display, 0);
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XMapWindow(nint display, nint window);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint display, int discard);
}
