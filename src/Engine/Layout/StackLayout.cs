using System.Numerics;

namespace Engine;

/// <summary>Places children side by side from the left, or one below the other from the top; the last one first if `IsReversed` is set.</summary>
public abstract class StackLayout : LayoutGroup
{
    readonly List<Vector2> _sizes = [];

    public bool IsReversed { get; set; }

    /// <summary>Makes all children as high as the row, or as wide as the column.</summary>
    public bool Stretches { get; set; }

    protected abstract bool IsRow { get; }

    /// <summary>Turns (width, height) into (length along the stack, length across it), and back.</summary>
    Vector2 Turn(Vector2 size) => IsRow ? size : new(size.Y, size.X);

    protected override Vector2 MeasureItems(float width) => Turn(Share(Turn(new(width, 0))));

    protected override void PlaceItems(Box room)
    {
        var (space, spacing) = (Turn(room.Size), Turn(Spacing).X);
        var at = Offset(IsRow ? Horizontal : Vertical, space.X - Share(space).X);
        for (var i = 0; i < Items.Count; i++)
        {
            var index = IsReversed ? Items.Count - 1 - i : i;
            var size = Turn(_sizes[index]);
            if (Stretches) size.Y = space.Y;
            var beside = Offset(IsRow ? Vertical : Horizontal, space.Y - size.Y);
            // In a column, the first child is at the top. In a row, `Alignment.Start` is the top.
            var corner = IsRow ? new Vector2(at, space.Y - beside - size.Y) : new Vector2(beside, space.X - at - size.X);
            Items[index].Rect.Place(this, room.Min + corner, Turn(size));
            at += size.X + spacing;
        }
    }

    /// <summary>Sizes the items for this room, and returns the size of all together, both as (along, across). A side of 0 sets no limit.</summary>
    Vector2 Share(Vector2 room)
    {
        float along = Math.Max(0, Items.Count - 1) * Turn(Spacing).X, across = 0, flexible = 0;
        _sizes.Clear();
        foreach (var item in Items)
        {
            var size = item.Measure(IsRow ? 0 : room.Y);
            _sizes.Add(size);
            along += Turn(size).X;
            flexible += Turn(item.Flexible).X;
        }
        if (flexible > 0 && room.X > 0)
        {
            for (var i = 0; i < Items.Count; i++) _sizes[i] = Lengthen(Items[i], _sizes[i], (room.X - along) * Turn(Items[i].Flexible).X / flexible);
            along = room.X;
        }
        foreach (var size in _sizes) across = Math.Max(across, Turn(size).Y);
        return new(along, across);
    }

    /// <summary>Changes the length of an item. In a row the height follows the width, because texts wrap.</summary>
    Vector2 Lengthen(LayoutItem item, Vector2 size, float by)
    {
        if (by == 0) return size;
        if (!IsRow) return size with { Y = Math.Max(item.MinSize.Y, size.Y + by) };
        var width = Math.Max(item.MinSize.X, size.X + by);
        return new(width, item.Measure(width).Y);
    }
}

public sealed class RowLayout : StackLayout
{
    protected override bool IsRow => true;

    /// <summary>Scales the node down if its children need more width than it has.</summary>
    public void ShrinkToFit() => Node.Scale = new(Math.Min(1, Node.Rect!.Size.X / Measure().X));
}

public sealed class ColumnLayout : StackLayout
{
    protected override bool IsRow => false;
}
