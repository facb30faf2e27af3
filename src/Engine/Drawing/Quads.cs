namespace Engine;

/// <summary>Indices of the triangles of quads. The corners of each quad follow each other:
/// lower left, lower right, upper right, upper left.</summary>
static class Quads
{
    internal const int Most = 4096;

    static readonly ushort[] _triangles = Build();

    internal static ReadOnlySpan<ushort> Triangles(int quads) => _triangles.AsSpan(0, quads * 6);

    static ushort[] Build()
    {
        var all = new ushort[Most * 6];
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < all.Length; i++) all[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        return all;
    }
}
