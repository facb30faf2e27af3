namespace Fernwick;

/// What goes on with a landscape in a wide window. In others it only reaches under the edge of the middle, and its pictures would take
/// memory for nothing.
public sealed class UIWings : Component
{
    const float MiddleWidth = 9, MiddleHeight = 16;

    readonly List<Node> _wings = [];

    protected override void OnEnable()
    {
        World.Screen.Resized += Show;
        Show();
    }

    protected override void OnDisable() => World.Screen.Resized -= Show;

    void Show()
    {
        var size = World.Screen.Size;
        foreach (var wing in _wings) wing.Active = size.X * MiddleHeight > size.Y * MiddleWidth;
    }
}
