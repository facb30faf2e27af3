using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>An object of a world: a name, a place in the tree, and components for its look and behaviour.</summary>
public sealed partial class Node
{
    readonly List<Node> _children = [];
    string _tag = "";
    bool _active = true;

    /// <summary>Without a parent, the node becomes a child of the world's root.</summary>
    public Node(World world, string name = "", Node? parent = null) : this(world, name, parent ?? world.Root, true) { }

    internal Node(World world, string name, Node? parent, bool awake)
    {
        World = world;
        Name = name;
        Id = world.NextId();
        _isAwake = awake;
        Parent = parent;
        if (parent is null)
        {
            IsActive = true;
            return;
        }
        parent._children.Add(this);
        Layer = parent.Layer;
        IsActive = awake && parent.IsActive;
        world.TreeChanged();
    }

    public World World { get; }
    public string Name { get; set; }

    /// <summary>Unique in this world.</summary>
    public int Id { get; }

    /// <summary>Number of the render layer. A camera draws the node if its mask has this bit.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            World.TreeChanged();
        }
    }

    public string Tag
    {
        get => _tag;
        set
        {
            World.Retag(this, _tag, value);
            _tag = value;
        }
    }

    /// <summary>The part of a template that this node was made from; null for other nodes.</summary>
    internal NodePlan? Source { get; set; }

    /// <summary>True once `Destroy` was called. No search finds a destroyed node.</summary>
    public bool IsDestroyed { get; private set; }

    public Node? Parent { get; private set; }
    public ReadOnlySpan<Node> Children => CollectionsMarshal.AsSpan(_children);

    /// <summary>Names from the root down, for messages.</summary>
    public string Path => Parent is null or { Parent: null } ? Name : $"{Parent.Path}/{Name}";

    // ---- activity

    /// <summary>The node's own switch. `IsActive` depends on its parents, too.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value) return;
            _active = value;
            RefreshActivity();
        }
    }

    /// <summary>True while this node and all its parents are switched on.</summary>
    public bool IsActive { get; private set; }

    bool _isAwake;

    /// <summary>Called once a tree is built and all fields of its components are set:
    /// calls `OnCreate` on all, then `OnEnable` on those that are active.</summary>
    internal void Wake()
    {
        _isAwake = true;
        SetActivity();
        Visit(static c => c.Create(), inactiveToo: true);
        Visit(static c => c.Refresh());
    }

    void RefreshActivity()
    {
        if (!SetActivity()) return;
        Visit(static c =>
        {
            c.Refresh();
            if (!c.Node.IsActive) c.StopRoutines();
        });
    }

    /// <summary>Updates `IsActive` of this node and those below. Returns true if the value of this node has changed.</summary>
    bool SetActivity()
    {
        var now = _active && _isAwake && !IsDestroyed && Parent is { IsActive: true };
        if (now == IsActive) return false;
        IsActive = now;
        World.TreeChanged();
        foreach (var child in Children) if (child._active) child.SetActivity();
        return true;
    }

    /// <summary>Calls the action for each component of this node and below. Hooks may change the tree, so all components are listed first. Nested
    /// calls share the list: each appends its components, and removes them at its end.</summary>
    void Visit(Action<Component> action, bool inactiveToo = false)
    {
        var listed = World.Visited;
        var first = listed.Count;
        ListComponents(listed, inactiveToo);
        var end = listed.Count;
        for (var i = first; i < end; i++) if (!listed[i].IsRemoved) action(listed[i]);
        listed.RemoveRange(first, end - first);
    }

    /// <summary>Lists the components of this node and below. Without `inactiveToo`, leaves out nodes whose own switch is off, and all below them:
    /// they stay inactive whatever happens above.</summary>
    void ListComponents(List<Component> listed, bool inactiveToo)
    {
        listed.AddRange(Components);
        foreach (var child in Children) if (child._active || inactiveToo) child.ListComponents(listed, inactiveToo);
    }

    // ---- tree

    /// <summary>Position among its siblings: later ones are drawn above earlier ones.</summary>
    public int Index
    {
        get => Parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null) return;
            Parent._children.Remove(this);
            Parent._children.Insert(Math.Clamp(value, 0, Parent._children.Count), this);
            World.TreeChanged();
        }
    }

    /// <summary>Makes this the last child of another node, or of the root if `parent` is null. Hooks are called before this returns.</summary>
    public void SetParent(Node? parent, bool keepPlace = false)
    {
        parent ??= World.Root;
        if (parent == Parent || IsDestroyed) return;
        if (parent == this || parent.IsBelow(this)) throw new InvalidOperationException($"'{Path}' can't hang below itself.");
        var place = keepPlace ? WorldMatrix : default;
        Parent!.RemoveChild(this);
        Parent = parent;
        parent._children.Add(this);
        Moved();
        Rect?.ParentChanged();
        if (keepPlace) WorldMatrix = place;
        World.TreeChanged();
        RefreshActivity();
    }

    public bool IsBelow(Node other)
    {
        for (var node = Parent; node is not null; node = node.Parent) if (node == other) return true;
        return false;
    }

    public void SetLayer(int layer, bool withChildren = true)
    {
        Layer = layer;
        if (!withChildren) return;
        foreach (var child in Children) child.SetLayer(layer);
    }

    /// <summary>Destroys this node and all below. Searches no longer find them, and `OnDestroy` is called at the end of the frame.</summary>
    public void Destroy()
    {
        if (IsDestroyed || Parent is null) return;
        MarkDestroyed();
        RefreshActivity();
        Parent.RemoveChild(this);
        World.TreeChanged();
        World.EndLater(this);
    }

    /// <summary>Searches from the end: mostly one of the last children is removed.</summary>
    void RemoveChild(Node child) => _children.RemoveAt(_children.LastIndexOf(child));

    void MarkDestroyed()
    {
        IsDestroyed = true;
        Tag = "";
        foreach (var child in Children) child.MarkDestroyed();
    }

    internal void End()
    {
        foreach (var component in _components.ToArray())
        {
            component.StopRoutines();
            if (component.IsCreated) component.End();
        }
        foreach (var child in _children.ToArray()) child.End();
    }

    /// <summary>Returns the first node of this name below, or follows a path of names from child to child: "panel/title".
    /// Null if there is none.</summary>
    public Node? Find(string name)
    {
        var slash = name.IndexOf('/');
        if (slash >= 0) return Child(name[..slash])?.Find(name[(slash + 1)..]);
        if (Child(name) is { } child) return child;
        foreach (var below in Children) if (below.Find(name) is { } found) return found;
        return null;
    }

    public Node? Child(string name)
    {
        foreach (var child in Children) if (child.Name == name) return child;
        return null;
    }

    public override string ToString() => Path;
}

public static class NodeExtensions
{
    /// <summary>False for null and for a destroyed object.</summary>
    public static bool Exists([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };
}
