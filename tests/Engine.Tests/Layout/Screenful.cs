using System.Globalization;

namespace Engine.Tests.Layout;

/// <summary>A screen of 1080 x 1920 with rectangles to touch.</summary>
sealed class Screenful : IDisposable
{
    readonly Node _root;

    public Screenful()
    {
        World.Screen.Size = new(1080, 1920);
        new Node(World, "camera").Add<Camera>();
        _root = new Node(World, "ui");
        _root.Add<Canvas>();
    }

    public World World { get; } = new(1);

    public void Dispose() => World.Dispose();

    /// <summary>Places a rectangle by its lower left corner on the screen.</summary>
    public Node Place(string name, float x, float y, float width, float height, Node? parent = null)
    {
        var node = new Node(World, name, parent ?? _root);
        var rect = node.AddRect();
        rect.Pivot = default;
        rect.SizeDelta = new(width, height);
        node.WorldPosition = new(x, y);
        node.Add<Image>();
        return node;
    }

    /// <summary>Takes these steps of the pointer, one in each frame: "down 50 50; move 90 50; up 90 50; lose; turn -1; wait 30".</summary>
    public void Do(string steps)
    {
        foreach (var step in steps.Split("; "))
        {
            var words = step.Split(' ');
            var numbers = Array.ConvertAll(words[1..], static word => float.Parse(word, CultureInfo.InvariantCulture));
            var input = World.Input;
            switch (words[0])
            {
                case "down": input.PressPointer(new(numbers[0], numbers[1])); break;
                case "move": input.MovePointer(new(numbers[0], numbers[1])); break;
                case "up": input.ReleasePointer(new(numbers[0], numbers[1])); break;
                case "lose": input.LosePointer(); break;
                case "turn": input.TurnWheel(numbers[0]); break;
                case "wait": for (var i = 1; i < numbers[0]; i++) World.Step(0.016f); break;
            }
            World.Step(0.016f);
        }
    }
}
