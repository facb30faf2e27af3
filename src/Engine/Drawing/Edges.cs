namespace Engine;

/// <summary>Widths along the four sides of a rectangle: of a picture's edges that are not stretched, or of the padding in a layout group.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public Edges(float all) : this(all, all, all, all) { }
}
