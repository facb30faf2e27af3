namespace Fernwick;

/// A world with screens, and somebody who touches them.
public abstract class Touchscreen(World world) : IDisposable
{
    protected const float Frame = 1 / 60f;

    public World World { get; } = world;

    public virtual void Dispose() => World.Dispose();

    public void Wait(float seconds)
    {
        for (var time = 0f; time < seconds; time += Frame) World.Step(Frame);
    }

    public void Tap(Vector2 point)
    {
        World.Input.PressPointer(point);
        World.Step(Frame);
        World.Input.ReleasePointer(point);
        World.Step(Frame);
    }

    public void Tap(Node node) => Tap(node.Rect!.WorldBox.Center);

    /// Over so many frames, evenly, and lets go there.
    public void Drag(Vector2 from, Vector2 way, int frames)
    {
        World.Input.PressPointer(from);
        for (var i = 0; i <= frames; i++)
        {
            World.Input.MovePointer(from + way * i / frames);
            World.Step(Frame);
        }
        World.Input.ReleasePointer(from + way);
    }

    public virtual void Press(Key key)
    {
        World.Input.PressKey(key);
        World.Step(Frame);
    }

    /// The uppermost node of this name that can be seen.
    public Node? Find(string name) => Find(World.Root, name);

    protected static Node? Find(Node node, string name)
    {
        if (!node.IsActive) return null;
        if (node.Name == name && node.Rect is not null) return node;
        for (var i = node.Children.Length - 1; i >= 0; i--) if (Find(node.Children[i], name) is { } found) return found;
        return null;
    }
}
