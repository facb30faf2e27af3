using System.Numerics;

namespace Engine;

/// A picture of content/, known by its path without ending, shared by all worlds.
public sealed class Picture
{
    internal Picture(string path, Vector2 size) => (Path, Size) = (path, size);

    public string Path { get; }

    /// In the units in which it was drawn.
    public Vector2 Size { get; }

    /// A missing or broken picture is a visible mark and one line in the log.
    public static Picture Get(string path) => throw new NotImplementedException(path);
}
