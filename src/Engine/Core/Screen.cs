using System.Numerics;

namespace Engine;

/// <summary>The area that a world is drawn into, in pixels. World units of the UI are these pixels, with the origin at the lower left.</summary>
public sealed class Screen
{
    Vector2 _size = new(1080, 1920);

    public Vector2 Size
    {
        get => _size;
        set
        {
            if (_size == value || value.X < 1 || value.Y < 1) return;
            _size = value;
            Resized?.Invoke();
        }
    }

    public event Action? Resized;
}
