using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The drawables of a world in the order in which they are drawn, each with the canvas, group and mask above it.</summary>
public sealed class DrawOrder(World world)
{
    /// <summary>A drawable with the nearest canvas, group and mask above it, and the camera of that canvas.</summary>
    public readonly record struct Entry(Drawable Drawable, Canvas? Canvas, Camera? Camera, Group? Group, Mask? Mask)
    {
        public bool IsSeenBy(Camera camera)
        {
            var layer = 1 << Drawable.Node.Layer;
            return (camera.Mask & layer) != 0 && (Camera is null || Camera == camera || (Camera.Mask & layer) == 0);
        }
    }

    /// <summary>Values that a node inherits from those above it. `Layer` and `Order` hold for drawables that have none of their own.</summary>
    readonly record struct Above(Canvas? Canvas, int Layer, int Order, Camera? Camera, Group? Group, Mask? Mask);

    readonly List<Entry> _found = [], _entries = [];
    readonly List<long> _keys = [];
    readonly List<SpriteMask> _spriteMasks = [];
    int _version = -1;

    /// <summary>All active cameras. `CamerasInOrder` sorts them.</summary>
    internal List<Camera> Cameras { get; } = [];

    /// <summary>All drawables, from the rearmost to the foremost.</summary>
    public ReadOnlySpan<Entry> Entries
    {
        get
        {
            Refresh();
            return CollectionsMarshal.AsSpan(_entries);
        }
    }

    internal IReadOnlyList<SpriteMask> SpriteMasks => _spriteMasks;

    internal ReadOnlySpan<Camera> CamerasInOrder
    {
        get
        {
            // An insertion sort: there are few cameras, nearly always in order already, and equal ones have to keep their order.
            for (var i = 1; i < Cameras.Count; i++)
                for (var j = i; j > 0 && Cameras[j].Order < Cameras[j - 1].Order; j--) (Cameras[j], Cameras[j - 1]) = (Cameras[j - 1], Cameras[j]);
            return CollectionsMarshal.AsSpan(Cameras);
        }
    }

    void Refresh()
    {
        if (_version == world.TreeVersion) return;
        _version = world.TreeVersion;
        _found.Clear();
        _entries.Clear();
        _keys.Clear();
        _spriteMasks.Clear();
        Collect(world.Root, default);
        _keys.Sort();
        foreach (var key in _keys) _entries.Add(_found[(int)key & 0xFF_FFFF]);
    }

    void Collect(Node node, Above above)
    {
        if (!node.IsActive) return;
        Mask? mask = null;
        foreach (var component in node.Components)
        {
            switch (component)
            {
                case Canvas canvas:
                    above = above with { Canvas = canvas, Layer = canvas.OwnLayer ?? above.Layer, Order = canvas.OwnOrder ?? above.Order,
                        Camera = canvas.Camera ?? above.Camera };
                    break;
                case Group group:
                    group.Above = above.Group;
                    above = above with { Group = group };
                    break;
                case Mask own:
                    own.Above = above.Mask;
                    mask = own;
                    break;
            }
        }
        foreach (var component in node.Components) if (component is Drawable drawable) Add(drawable, above);
        // A mask cuts what lies below its node, not the node's own picture.
        if (mask is not null) above = above with { Mask = mask };
        foreach (var child in node.Children) Collect(child, above);
    }

    void Add(Drawable drawable, in Above above)
    {
        if (drawable is SpriteMask spriteMask) _spriteMasks.Add(spriteMask);
        int layer = drawable.OwnLayer ?? above.Layer, order = drawable.OwnOrder ?? above.Order;
        // Sort by layer, order and place in the tree: 8, 32 and 24 bits.
        _keys.Add((long)layer << 56 | (long)((uint)order ^ 0x8000_0000) << 24 | (uint)_found.Count);
        _found.Add(new(drawable, above.Canvas, above.Camera, above.Group, above.Mask));
    }
}
