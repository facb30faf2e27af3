namespace Fernwick;

/// Shows as much of the world as another camera.
public sealed class CameraCopy : Component
{
    Camera _copyCamera = null!, _camera = null!;

    protected override void OnCreate() => _camera = Node.Require<Camera>();
    protected override void OnLateUpdate() => _camera.Size = _copyCamera.Size;
}
