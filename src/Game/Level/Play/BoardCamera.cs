namespace Fernwick;

/// <summary>Zooms the board so that a cell always takes `CellSize` units of the page over the board, whatever the size of the screen.</summary>
public sealed class BoardCamera : Component
{
    /// <summary>Width of a cell, in units of the page.</summary>
    const float CellSize = 112;

    Camera _camera = null!;

    protected override void OnCreate() => _camera = Node.Require<Camera>();

    protected override void OnEnable()
    {
        World.Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => World.Screen.Resized -= Fit;

    void Fit()
    {
        var screen = World.Screen.Size;
        var scale = Math.Min(screen.X / 1080, screen.Y / 1920);
        _camera.Size = screen.Y / (2 * CellSize * scale);
    }
}
