namespace Fernwick;

/// Zooms so that a cell of the board has the size on the screen for which the pages over the board are made.
public sealed class BoardCamera : Component
{
    /// Units of a page that one cell takes.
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
