using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Engine;

/// An object of a world: a name, a place in the tree, and the components that make it something.
public sealed partial class Node
{
    readonly List<Node> children = [];
    string tag = "";
    bool active = true;

    /// Without a parent it hangs on the world's root.
    public Node(World world, string name = "", Node? parent = null) : this(world, name, parent ?? world.Root, true) { }

    internal Node(World world, string name, Node? parent, bool awake)
    {
        World = world;
        Name = name;
        Id = world.NextId();
        isAwake = awake;
        Parent = parent;
        if (parent is null)
        {
            IsActive = true;
            return;
        }
        parent.children.Add(this);
        Layer = parent.Layer;
        IsActive = awake && parent.IsActive;
        world.TreeChanged();
    }

    public World World { get; }
    public string Name { get; set; }

    /// Unique in its world.
    public int Id { get; }

    /// Bit of the camera masks that this node answers to.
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
        get => tag;
        set
        {
            World.Retag(this, tag, value);
            tag = value;
        }
    }

    /// The part of a template that it was made from.
    internal NodePlan? Source { get; set; }

    /// True from the call of Destroy on. A destroyed node is found by no search any more.
    public bool IsDestroyed { get; private set; }

    public Node? Parent { get; private set; }
    public ReadOnlySpan<Node> Children => CollectionsMarshal.AsSpan(children);

    /// Names from the root down, for messages.
    public string Path => Parent is null or { Parent: null } ? Name : $"{Parent.Path}/{Name}";

    // ---- activity

    /// Its own switch. Whether it really is active depends on its parents too.
    public bool Active
    {
        get => active;
        set
        {
            if (active == value) return;
            active = value;
            RefreshActivity();
        }
    }

    /// Active itself, and so are all its parents.
    public bool IsActive { get; private set; }

    bool isAwake;

    /// Ends the building of a tree: creates its components, now that all their fields are set, and switches them on.
    internal void Wake()
    {
        isAwake = true;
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

    /// Answers whether this node changed: then its whole tree did or may have.
    bool SetActivity()
    {
        var now = active && isAwake && !IsDestroyed && Parent is { IsActive: true };
        if (now == IsActive) return false;
        IsActive = now;
        World.TreeChanged();
        foreach (var child in Children) if (child.active) child.SetActivity();
        return true;
    }

    /// Hooks may change the tree, so all are noted before the first is called. A hook's own visits note theirs behind these.
    void Visit(Action<Component> action, bool inactiveToo = false)
    {
        var noted = World.Visited;
        var first = noted.Count;
        Note(noted, inactiveToo);
        var end = noted.Count;
        for (var i = first; i < end; i++) if (!noted[i].IsRemoved) action(noted[i]);
        noted.RemoveRange(first, end - first);
    }

    /// A child that is switched off itself stays inactive whatever its parents do.
    void Note(List<Component> noted, bool inactiveToo)
    {
        noted.AddRange(Components);
        foreach (var child in Children) if (child.active || inactiveToo) child.Note(noted, inactiveToo);
    }

    // ---- tree

    /// Its place among its siblings: later ones are drawn above earlier ones.
    public int Index
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null) return;
            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
            World.TreeChanged();
        }
    }

    /// Hangs it below another node (the root if none), as the last child. Hooks run inside this call.
    public void SetParent(Node? parent, bool keepPlace = false)
    {
        parent ??= World.Root;
        if (parent == Parent || IsDestroyed) return;
        if (parent == this || parent.IsBelow(this)) throw new InvalidOperationException($"'{Path}' can't hang below itself.");
        var place = keepPlace ? WorldMatrix : default;
        Parent!.Release(this);
        Parent = parent;
        parent.children.Add(this);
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

    /// Counts as gone at once; its destroy hooks run at the end of the frame.
    public void Destroy()
    {
        if (IsDestroyed || Parent is null) return;
        MarkDestroyed();
        RefreshActivity();
        Parent.Release(this);
        World.TreeChanged();
        World.Bury(this);
    }

    /// Whoever leaves has mostly come last: it is looked for from the end.
    void Release(Node child) => children.RemoveAt(children.LastIndexOf(child));

    void MarkDestroyed()
    {
        IsDestroyed = true;
        Tag = "";
        foreach (var child in Children) child.MarkDestroyed();
    }

    internal void End()
    {
        foreach (var component in components.ToArray())
        {
            component.StopRoutines();
            if (component.IsCreated) component.End();
        }
        foreach (var child in children.ToArray()) child.End();
    }

    /// The first node of this name below, or a path of names from child to child: "panel/title".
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
    /// A destroyed object counts as none.
    public static bool Exists([NotNullWhen(true)] this Node? node) => node is { IsDestroyed: false };
    public static bool Exists([NotNullWhen(true)] this Component? component) => component is { IsDestroyed: false };
}
