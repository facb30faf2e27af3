namespace Engine;

/// A stored node tree: read once from an XML file of content/, then copied as often as needed.
public sealed class Template
{
    public string Path { get; private init; } = "";

    /// A missing or broken template is a visible mark and one line in the log that names file and line.
    public static Template Get(string path) => throw new NotImplementedException(path);

    /// A copy below the parent (the world's root if none). All create and enable hooks have run when this returns.
    public Node Instantiate(World world, Node? parent = null) => throw new NotImplementedException();
}
