namespace Fernwick;

/// The cameras of a level.
public sealed class InGameCameraManager : Component
{
    Node _boardCamera = null!;

    /// The whole board trembles.
    public void ShakeBoard(Vector2 amount, float time) => _boardCamera.Shake(amount, time);
}
