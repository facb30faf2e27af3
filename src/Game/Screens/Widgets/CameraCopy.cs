namespace Fernwick;

/// <summary>Gives the camera of this node the size of another camera.</summary>
public sealed class CameraCopy : Component
{
    Camera _copyCamera = null!, _camera = null!;

    protected override void OnCreate() => _camera = Node.Require<Camera>();
    protected override void OnLateUpdate() => _camera.Size = _copyCamera.Size;
}
