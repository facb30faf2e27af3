namespace Engine;

/// <summary>Loads the scenes of a world: templates of content/Scenes, which become children of the world's root.</summary>
public sealed class Scenes(World world)
{
    readonly HashSet<Node> _kept = [];
    List<(string Name, bool Alone)> _requested = [], _loading = [];
    string? _first;

    /// <summary>Puts this scene in the place of everything that is not kept, at the end of the frame.</summary>
    public void Load(string name) => _requested.Add((name, true));

    /// <summary>Adds this scene to what is there, at the end of the frame.</summary>
    public void Add(string name) => _requested.Add((name, false));

    /// <summary>Begins anew with the first scene that this world has loaded.</summary>
    public void LoadFirst() => Load(_first ?? throw new InvalidOperationException("No scene was loaded yet."));

    /// <summary>Moves the node to the root, where it stays when scenes change.</summary>
    public void Keep(Node node)
    {
        node.SetParent(null, true);
        _kept.Add(node);
    }

    internal void Change()
    {
        if (_requested.Count == 0) return;
        // Scenes that the new ones ask for come in the next frame.
        (_requested, _loading) = (_loading, _requested);
        for (var i = Math.Max(_loading.FindLastIndex(static scene => scene.Alone), 0); i < _loading.Count; i++)
        {
            if (_loading[i].Alone) Clear();
            _first ??= _loading[i].Name;
            Template.Get($"Scenes/{_loading[i].Name}").Instantiate(world);
        }
        _loading.Clear();
    }

    /// <summary>Destroys all nodes that are not kept. Their `OnDestroy` runs before the new scene begins.</summary>
    void Clear()
    {
        _kept.RemoveWhere(static node => node.IsDestroyed);
        foreach (var node in world.Root.Children.ToArray()) if (!_kept.Contains(node)) node.Destroy();
        world.EndDestroyed();
    }
}
