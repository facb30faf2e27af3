namespace Fernwick;

/// <summary>World with screens, and methods that touch them like a finger.</summary>
public abstract class Touchscreen(World world) : IDisposable
{
    protected const float Frame = 1 / 60f;

    public World World { get; } = world;

    /// <summary>Draws a frame; null if nobody watches.</summary>
    public Action? Draw { get; init; }

    public virtual void Dispose() => World.Dispose();

    protected virtual void Step() => World.Step(Frame, Draw);

    public void Wait(float seconds)
    {
        for (var time = 0f; time < seconds; time += Frame) Step();
    }

    public void Tap(Vector2 point)
    {
        World.Input.PressPointer(point);
        Step();
        World.Input.ReleasePointer(point);
        Step();
    }

    public void Tap(Node node) => Tap(node.Rect!.WorldBox.Center);

    /// <summary>Drags evenly during this number of frames, and lets go at the end.</summary>
    public void Drag(Vector2 from, Vector2 way, int frames)
    {
        World.Input.PressPointer(from);
        for (var i = 0; i <= frames; i++)
        {
            World.Input.MovePointer(from + way * i / frames);
            Step();
        }
        World.Input.ReleasePointer(from + way);
    }

    public virtual void Press(Key key)
    {
        World.Input.PressKey(key);
        Step();
    }

    /// <summary>Returns the uppermost visible node with this name.</summary>
    public Node? Find(string name) => Find(World.Root, name);

    protected static Node? Find(Node node, string name)
    {
        if (!node.IsActive) return null;
        if (node.Name == name && node.Rect is not null) return node;
        for (var i = node.Children.Length - 1; i >= 0; i--) if (Find(node.Children[i], name) is { } found) return found;
        return null;
    }
}
