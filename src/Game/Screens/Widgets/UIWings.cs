namespace Fernwick;

/// <summary>Shows more of a landscape at both sides of a wide window. Hidden in narrow windows, where the pictures would only take memory.</summary>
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
