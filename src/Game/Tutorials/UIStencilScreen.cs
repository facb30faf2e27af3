namespace Fernwick;

/// <summary>A dark screen with one hole that follows its target.</summary>
public sealed class UIStencilScreen : Component
{
    Node _maskTransform = null!;
    Node? _target;
    Vector2 _offset;

    /// <summary>Sets the target of the hole. Offset and size are in units of the screen.</summary>
    public void SetTransform(Node target, Vector2 offset, Vector2 size)
    {
        (_target, _offset, _maskTransform.Rect!.Size) = (target, offset, size);
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        if (!_target.Exists()) return;
        _maskTransform.WorldPosition = _target.Rect?.WorldBox.Center ?? _target.WorldPosition;
        _maskTransform.Position += _offset;
    }
}
