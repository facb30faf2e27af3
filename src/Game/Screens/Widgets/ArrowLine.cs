namespace Fernwick;

/// <summary>A line between two positions, both relative to its node.</summary>
public sealed class ArrowLine : Component
{
    Line _lineRenderer = null!;

    protected override void OnCreate() => _lineRenderer = Node.Require<Line>();

    public void SetDir(Vector2 from, Vector2 to) => (_lineRenderer.Points[0], _lineRenderer.Points[1]) = (from, to);
    public void SetColor(Color color) => _lineRenderer.Color = color;
}
