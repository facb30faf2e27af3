namespace Fernwick;

/// The dark with one hole in it.
public sealed class UIStencilScreen : Component
{
    Node _maskTransform = null!;

    /// The place on the screen, the size in its units.
    public void SetTransform(Vector2 position, Vector2 size)
    {
        _maskTransform.WorldPosition = position;
        _maskTransform.Rect!.Size = size;
    }
}
