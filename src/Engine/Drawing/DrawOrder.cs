using System.Runtime.InteropServices;

namespace Engine;

/// The drawables of a world in the order in which they are drawn, each with what lies over it in the tree.
public sealed class DrawOrder(World world)
{
    /// The nearest of each kind above a drawable.
    public readonly record struct Entry(Drawable Drawable, Canvas? Canvas, Group? Group, Mask? Mask);

    readonly List<Entry> entries = [];
    readonly List<long> keys = [];
    int version = -1;

    /// The active ones, in the order in which they draw.
    internal List<Camera> Cameras { get; } = [];

    /// From the rearmost to the foremost.
    public ReadOnlySpan<Entry> Entries
    {
        get
        {
            Refresh();
            return CollectionsMarshal.AsSpan(entries);
        }
    }

    internal ReadOnlySpan<Camera> CamerasInOrder
    {
        get
        {
            // Few cameras, nearly always in order already: a plain insertion sort that keeps equal ones as they came.
            for (var i = 1; i < Cameras.Count; i++)
                for (var j = i; j > 0 && Cameras[j].Order < Cameras[j - 1].Order; j--) (Cameras[j], Cameras[j - 1]) = (Cameras[j - 1], Cameras[j]);
            return CollectionsMarshal.AsSpan(Cameras);
        }
    }

    void Refresh()
    {
        if (version == world.TreeVersion) return;
        version = world.TreeVersion;
        entries.Clear();
        keys.Clear();
        Collect(world.Root, null, null, null);
        CollectionsMarshal.AsSpan(keys).Sort(CollectionsMarshal.AsSpan(entries));
    }

    void Collect(Node node, Canvas? canvas, Group? group, Mask? mask)
    {
        if (!node.IsActive) return;
        foreach (var component in node.Components)
        {
            if (component is Canvas ownCanvas) canvas = ownCanvas;
            else if (component is Group ownGroup) group = ownGroup;
        }
        var maskBelow = mask;
        foreach (var component in node.Components)
        {
            if (component is Mask own) maskBelow = own;
            if (component is not Drawable drawable) continue;
            var layer = canvas?.SortingLayer ?? drawable.SortingLayer;
            var order = canvas?.SortingOrder ?? drawable.SortingOrder;
            // Layer, order, place in the tree: 8, 32 and 24 bits.
            keys.Add((long)layer << 56 | (long)((uint)order ^ 0x8000_0000) << 24 | (uint)entries.Count);
            entries.Add(new(drawable, canvas, group, mask));
        }
        foreach (var child in node.Children) Collect(child, canvas, group, maskBelow);
    }
}
