namespace Engine;

/// Loads the scenes of a world: templates of content/Scenes, which become children of the world's root.
public sealed class Scenes(World world)
{
    readonly HashSet<Node> kept = [];
    List<(string Name, bool Alone)> asked = [], asking = [];
    string? first;

    /// Puts this scene in the place of everything that is not kept, at the end of the frame.
    public void Load(string name) => asked.Add((name, true));

    /// Adds this scene to what is there, at the end of the frame.
    public void Add(string name) => asked.Add((name, false));

    /// Begins anew with the first scene that this world has loaded.
    public void LoadFirst() => Load(first ?? throw new InvalidOperationException("No scene was loaded yet."));

    /// Moves the node to the root, where it stays when scenes change.
    public void Keep(Node node)
    {
        node.SetParent(null, true);
        kept.Add(node);
    }

    internal void Change()
    {
        if (asked.Count == 0) return;
        // Scenes that the new ones ask for come in the next frame.
        (asked, asking) = (asking, asked);
        for (var i = Math.Max(asking.FindLastIndex(static scene => scene.Alone), 0); i < asking.Count; i++)
        {
            if (asking[i].Alone) Clear();
            first ??= asking[i].Name;
            Template.Get($"Scenes/{asking[i].Name}").Instantiate(world);
        }
        asking.Clear();
    }

    /// Destroys all nodes that are not kept. Their `OnDestroy` runs before the new scene begins.
    void Clear()
    {
        kept.RemoveWhere(static node => node.IsDestroyed);
        foreach (var node in world.Root.Children.ToArray()) if (!kept.Contains(node)) node.Destroy();
        world.EndTheDead();
    }
}
