namespace Fernwick;

/// The dark with one hole in it, which follows something on the screen.
public sealed class UIStencilScreen : Component
{
    Node _maskTransform = null!;
    Node? _pivot;
    Vector2 _offset;

    /// In the screen's units.
    public void Follow(Node pivot, Vector2 offset, Vector2 size)
    {
        (_pivot, _offset) = (pivot, offset * UIManager.I.Canvas.Node.Scale.X);
        _maskTransform.Rect!.Size = size;
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        if (_pivot.Exists()) _maskTransform.WorldPosition = (_pivot.Rect?.WorldBox.Center ?? _pivot.WorldPosition) + _offset;
    }
}
