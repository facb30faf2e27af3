using System.Numerics;

namespace Engine;

public sealed partial class Emitter
{
    Vertex[] _vertices = [];
    Box _bounds;

    public override Box Bounds => _bounds;
    public override bool Hits(Vector2 point) => false;

    /// <summary>Finds a box that holds all particles, however they turn.</summary>
    void Measure()
    {
        _bounds = default;
        for (var i = 0; i < _count; i++)
        {
            var half = HalfSizeOf(_particles[i]).Length();
            var box = new Box(_particles[i].Position.X - half, _particles[i].Position.Y - half, 2 * half, 2 * half);
            _bounds = i == 0 ? box : _bounds.Union(box);
        }
        if (IsWorld && Matrix3x2.Invert(Node.WorldMatrix, out var toNode)) _bounds = _bounds.Transform(toNode);
    }

    protected internal override void Draw(Painter painter)
    {
        if (_vertices.Length < _count * 4) _vertices = new Vertex[_particles.Length * 4];
        if (!IsWorld || !Matrix3x2.Invert(Node.WorldMatrix, out var place)) place = Matrix3x2.Identity;
        for (var picture = 0; picture < Pictures.Count; picture++)
        {
            var quads = 0;
            for (var i = 0; i < _count; i++)
                if (_particles[i].Picture == picture) SetCorners(_vertices.AsSpan(4 * quads++, 4), _particles[i], place);
            if (quads > 0)
                painter.DrawAt(Pictures[picture], _vertices.AsSpan(0, 4 * quads), Quads.Triangles(quads),
                    Math.Max(Size.X, Size.Y) / Pictures[picture].Size.Y);
        }
    }

    void SetCorners(Span<Vertex> corners, in Particle particle, in Matrix3x2 place)
    {
        var life = particle.Age / particle.Lifetime;
        var color = particle.Color;
        if (ColorOverLife is not null) color *= ColorOverLife.ValueAt(life);
        if (AlphaOverLife is not null) color = color.WithAlpha(color.A * AlphaOverLife.At(life));

        var (sin, cos) = MathF.SinCos((particle.Rotation + (RotationOverLife?.At(life) ?? 0)) * (MathF.PI / 180));
        var half = HalfSizeOf(particle);
        var right = Vector2.TransformNormal(new(cos * half.X, sin * half.X), place);
        var up = Vector2.TransformNormal(new(-sin * half.Y, cos * half.Y), place);
        var middle = Vector2.Transform(particle.Position, place);
        corners[0] = new(middle - right - up, new(0, 0), color);
        corners[1] = new(middle + right - up, new(1, 0), color);
        corners[2] = new(middle + right + up, new(1, 1), color);
        corners[3] = new(middle - right + up, new(0, 1), color);
    }

    Vector2 HalfSizeOf(in Particle particle)
    {
        var height = particle.Size * (SizeOverLife?.At(particle.Age / particle.Lifetime) ?? 1) / 2;
        if (Pictures.Count == 0) return new(height);
        var picture = Pictures[particle.Picture].Size;
        return new(height * picture.X / picture.Y, height);
    }
}
