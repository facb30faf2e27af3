namespace Engine;

/// The scenes of a world: templates of content/Scenes. They hang on the world's root, and so does whatever they make there.
public sealed class Scenes(World world)
{
    readonly HashSet<Node> kept = [];
    List<(string Name, bool Alone)> asked = [], asking = [];
    string? first;

    /// At the end of this frame, the scene takes the place of everything that is not kept.
    public void Load(string name) => asked.Add((name, true));

    /// At the end of this frame, the scene joins what is there.
    public void Add(string name) => asked.Add((name, false));

    /// The scene that this world began with, to begin anew.
    public void LoadFirst() => Load(first ?? throw new InvalidOperationException("No scene was loaded yet."));

    /// The node stays when scenes change.
    public void Keep(Node node)
    {
        node.SetParent(null, true);
        kept.Add(node);
    }

    internal void Change()
    {
        if (asked.Count == 0) return;
        // What the new scenes ask for comes in the next frame.
        (asked, asking) = (asking, asked);
        for (var i = Math.Max(asking.FindLastIndex(static scene => scene.Alone), 0); i < asking.Count; i++)
        {
            if (asking[i].Alone) Clear();
            first ??= asking[i].Name;
            Template.Get($"Scenes/{asking[i].Name}").Instantiate(world);
        }
        asking.Clear();
    }

    /// The old scenes have ended before the new one begins.
    void Clear()
    {
        kept.RemoveWhere(static node => node.IsDestroyed);
        foreach (var node in world.Root.Children.ToArray()) if (!kept.Contains(node)) node.Destroy();
        world.EndTheDead();
    }
}
