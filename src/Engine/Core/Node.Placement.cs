using System.Numerics;

namespace Engine;

public sealed partial class Node
{
    Vector2 _position, _scale = Vector2.One;
    float _rotation;
    Matrix3x2 _worldMatrix;

    // True while `_worldMatrix` is up to date. Those of all parents are up to date then, too.
    bool _isWorldMatrixValid;

    /// <summary>The rectangle of a UI node; null on nodes of the board and other scenes.</summary>
    public UIRect? Rect { get; private set; }

    /// <summary>Makes this a UI node, at the same position.</summary>
    public UIRect AddRect()
    {
        if (Rect is not null) return Rect;
        Rect = new UIRect(this) { Position = _position };
        foreach (var child in _children) child.Rect?.ParentChanged();
        return Rect;
    }

    /// <summary>Position relative to the parent, in the parent's units.</summary>
    public Vector2 Position
    {
        get => Rect?.Position ?? _position;
        set
        {
            if (Rect is not null) Rect.Position = value;
            else if (_position != value)
            {
                _position = value;
                Moved();
            }
        }
    }

    /// <summary>Degrees, counter-clockwise; turns beyond 360 are kept.</summary>
    public float Rotation
    {
        get => _rotation;
        set
        {
            if (_rotation == value) return;
            _rotation = value;
            Moved();
        }
    }

    public Vector2 Scale
    {
        get => _scale;
        set
        {
            if (_scale == value) return;
            _scale = value;
            Moved();
        }
    }

    /// <summary>Sets the position, and resets rotation and scale.</summary>
    public void Place(Vector2 position)
    {
        Position = position;
        Rotation = 0;
        Scale = Vector2.One;
    }

    public Matrix3x2 LocalMatrix
    {
        get
        {
            var at = Position;
            if (_rotation == 0) return new(_scale.X, 0, 0, _scale.Y, at.X, at.Y);
            var (sin, cos) = MathF.SinCos(_rotation * (MathF.PI / 180));
            return new(cos * _scale.X, sin * _scale.X, -sin * _scale.Y, cos * _scale.Y, at.X, at.Y);
        }
    }

    /// <summary>Converts this node's units to the world's. A matrix that is set becomes position, rotation and scale; any skew is lost.</summary>
    public Matrix3x2 WorldMatrix
    {
        get
        {
            if (_isWorldMatrixValid) return _worldMatrix;
            _worldMatrix = Parent is null ? LocalMatrix : LocalMatrix * Parent.WorldMatrix;
            _isWorldMatrixValid = true;
            return _worldMatrix;
        }
        set
        {
            var local = Parent is not null && Matrix3x2.Invert(Parent.WorldMatrix, out var inverse) ? value * inverse : value;
            var width = new Vector2(local.M11, local.M12).Length();
            var height = width == 0 ? new Vector2(local.M21, local.M22).Length() : local.GetDeterminant() / width;
            _scale = new(width, height);
            _rotation = MathF.Atan2(local.M12, local.M11) * (180 / MathF.PI);
            Moved();
            Position = local.Translation;
        }
    }

    public Vector2 WorldPosition
    {
        get => WorldMatrix.Translation;
        set => Position = Parent is null ? value : Parent.ToLocal(value);
    }

    public Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, WorldMatrix);
    public Vector2 ToLocal(Vector2 world) => TryToLocal(world, out var local) ? local : Vector2.Zero;

    /// <summary>Returns false if the node is scaled to nothing: then no point lies on it.</summary>
    internal bool TryToLocal(Vector2 world, out Vector2 local)
    {
        var hasSize = Matrix3x2.Invert(WorldMatrix, out var inverse);
        local = Vector2.Transform(world, inverse);
        return hasSize;
    }

    /// <summary>Marks the world matrices of this node and all below as outdated. They are computed when next read.</summary>
    internal void Moved()
    {
        if (!_isWorldMatrixValid) return;
        _isWorldMatrixValid = false;
        foreach (var child in _children) child.Moved();
    }
}
