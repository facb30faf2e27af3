using System.Buffers;
using System.Numerics;

namespace Engine;

/// <summary>One node of a template, with all that is needed to make it.</summary>
sealed class NodePlan(TemplatePlan plan, int index, int parent)
{
    internal readonly TemplatePlan Plan = plan;
    internal readonly int Index = index, Parent = parent;

    /// <summary>Index after the last node below this one.</summary>
    internal int End;

    /// <summary>Index of the node's first component, and the index after its last one.</summary>
    internal int FirstComponent, EndComponent;

    internal string Name = "", Tag = "";
    internal bool IsActive = true, IsFaulty;
    internal int Layer = -1;
    internal RectPlan? Rect;
    internal Vector2 Pivot = new(0.5f), Position, Scale = Vector2.One;
    internal float Rotation;

    internal void Apply(Node node)
    {
        if (Rect is not null) Rect.Apply(node.AddRect(), Pivot);
        else node.Position = Position;
        node.Rotation = Rotation;
        node.Scale = Scale;
        if (Layer >= 0) node.Layer = Layer;
        if (Tag != "") node.Tag = Tag;
        node.Active = IsActive;
    }

    /// <summary>True if both make the same node, apart from its components and children.</summary>
    internal bool IsLike(NodePlan other) =>
        (Name, Tag, IsActive, Layer, Rect) == (other.Name, other.Tag, other.IsActive, other.Layer, other.Rect)
            && (Pivot, Position, Scale, Rotation) == (other.Pivot, other.Position, other.Scale, other.Rotation);
}

sealed class ComponentPlan(Members type, Place place)
{
    internal readonly Members Type = type;
    internal Setting[] Settings = [];

    internal Component? Create(in TemplateCopy copy)
    {
        try
        {
            return (Component)Type.Create();
        }
        catch (Exception e)
        {
            copy.Report(place, $"{Type.Type.Name} can't be made", e);
            return null;
        }
    }
}

/// <summary>A template that has been read: its nodes in tree order, parents first.</summary>
sealed class TemplatePlan(Template? template)
{
    static readonly World _modelWorld = World.CreateAside();

    /// <summary>The template that this plan was read from. It has a newer plan if its file has changed since.</summary>
    internal readonly Template? Template = template;

    /// <summary>True if the file is missing or holds no template.</summary>
    internal bool IsBroken;
    internal readonly List<NodePlan> Nodes = [];
    internal readonly List<ComponentPlan> Components = [];

    /// <summary>Makes the node with the index `root` and all below it, without calling any hook.
    /// References to other nodes lead to those in `copy`, if they are there.</summary>
    internal Node Build(World world, Node? parent, int root, TemplateCopy copy)
    {
        var end = Nodes[root].End;
        for (var i = root; i < end; i++)
        {
            var plan = Nodes[i];
            var node = new Node(world, plan.Name, i == root ? parent ?? world.Root : copy.Nodes[plan.Parent], i != root) { Source = plan };
            plan.Apply(node);
            copy.Nodes[i] = node;
            for (var c = plan.FirstComponent; c < plan.EndComponent; c++) copy.Components[c] = Components[c].Create(copy);
        }
        for (var i = root; i < end; i++)
        {
            var plan = Nodes[i];
            if (plan.IsFaulty) PutMark(copy.Nodes[i]!);
            for (var c = plan.FirstComponent; c < plan.EndComponent; c++)
            {
                if (copy.Components[c] is not { } component) continue;
                foreach (var setting in Components[c].Settings) setting.Apply(component, copy);
                copy.Nodes[i]!.Attach(component);
            }
        }
        return copy.Nodes[root]!;
    }

    const string Mark = "FAULT";

    /// <summary>Makes visible where a template is wrong.</summary>
    internal static void PutMark(Node node) =>
        new Node(node.World, Mark, node).Attach(new Sprite { Picture = Picture.Get("fault"), SortingLayer = sbyte.MaxValue });

    internal static void RemoveMark(Node node) => node.Child(Mark)?.Destroy();

    /// <summary>Makes a copy outside of any game, in which no hooks run. Fills the caches of its nodes, so that many threads may read them.</summary>
    internal Node BuildAside(List<Fault>? faults = null)
    {
        lock (_modelWorld)
        {
            var copy = Rent() with { Faults = faults };
            var node = Build(_modelWorld, null, 0, copy);
            Return(copy);
            FillCaches(node);
            return node;
        }
    }

    /// <summary>Makes a copy and destroys it at once.</summary>
    internal void TryOut(List<Fault>? faults = null)
    {
        lock (_modelWorld)
        {
            BuildAside(faults).Destroy();
            _modelWorld.EndDestroyed();
        }
    }

    static void FillCaches(Node node)
    {
        _ = node.WorldMatrix;
        _ = node.Rect?.Size;
        foreach (var child in node.Children) FillCaches(child);
    }

    /// <summary>Notes in `copy` the nodes and components that exist already, from `node` down.</summary>
    internal void Gather(Node node, in TemplateCopy copy)
    {
        if (node.Source is { } part && part.Plan == this && copy.Nodes[part.Index] is null)
        {
            copy.Nodes[part.Index] = node;
            var next = part.FirstComponent;
            foreach (var component in node.Components)
            {
                var at = next;
                while (at < part.EndComponent && Components[at].Type.Type != component.GetType()) at++;
                if (at == part.EndComponent) continue;
                copy.Components[at] = component;
                next = at + 1;
            }
        }
        foreach (var child in node.Children) Gather(child, copy);
    }

    internal TemplateCopy Rent() => new(ArrayPool<Node?>.Shared.Rent(Nodes.Count), ArrayPool<Component?>.Shared.Rent(Components.Count));

    internal static void Return(in TemplateCopy copy)
    {
        ArrayPool<Node?>.Shared.Return(copy.Nodes, true);
        ArrayPool<Component?>.Shared.Return(copy.Components, true);
    }
}
