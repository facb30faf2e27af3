using System.Globalization;

namespace Engine;

public enum WindowState { Normal, Maximized, FullScreen }

/// <summary>Place and size of a window on the desktop, in the desktop's units. Saved as text: "100 50 540 960 Normal".</summary>
public readonly record struct WindowPlace(int X, int Y, int Width, int Height, WindowState State = WindowState.Normal)
{
    /// <summary>Reads a size such as "540x960", for a window in the middle of the screen. Null if the text is no size.</summary>
    public static WindowPlace? ParseSize(string text) =>
        Parse(string.Create(CultureInfo.InvariantCulture, $"{int.MinValue} {int.MinValue} {text.Replace('x', ' ')} {WindowState.Normal}"));

    /// <summary>Returns this place moved wholly into the free part of a screen, and smaller if it doesn't fit there.</summary>
    public WindowPlace Within(int left, int top, int width, int height)
    {
        var (fitWidth, fitHeight) = (Math.Min(Width, width), Math.Min(Height, height));
        return this with
        {
            X = Math.Clamp(X, left, left + width - fitWidth), Y = Math.Clamp(Y, top, top + height - fitHeight), Width = fitWidth, Height = fitHeight,
        };
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{X} {Y} {Width} {Height} {State}");

    /// <summary>Reads a place that `ToString` has written. Returns null for any other text.</summary>
    public static WindowPlace? Parse(string? text)
    {
        var words = text?.Split(' ') ?? [];
        if (words.Length != 5 || !Enum.TryParse<WindowState>(words[4], out var state)) return null;
        Span<int> numbers = stackalloc int[4];
        for (var i = 0; i < 4; i++) if (!int.TryParse(words[i], CultureInfo.InvariantCulture, out numbers[i])) return null;
        return numbers[2] > 0 && numbers[3] > 0 ? new(numbers[0], numbers[1], numbers[2], numbers[3], state) : null;
    }
}
