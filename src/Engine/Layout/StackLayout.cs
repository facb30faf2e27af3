using System.Numerics;

namespace Engine;

/// Children side by side, from the left or, reversed, from the right; or one below the other from the top.
public abstract class StackLayout : LayoutGroup
{
    readonly List<Vector2> sizes = [];

    public bool IsReversed { get; set; }

    /// Makes all children as high (in a row) or as wide (in a column) as the room.
    public bool Stretches { get; set; }

    protected abstract bool IsRow { get; }

    /// A size as (along, across) the direction of the stack, and back.
    Vector2 Turn(Vector2 size) => IsRow ? size : new(size.Y, size.X);

    protected override Vector2 MeasureItems(float width) => Turn(Share(Turn(new(width, 0))));

    protected override void PlaceItems(Box room)
    {
        var (space, spacing) = (Turn(room.Size), Turn(Spacing).X);
        var at = Offset(IsRow ? Horizontal : Vertical, space.X - Share(space).X);
        for (var i = 0; i < Items.Count; i++)
        {
            var index = IsReversed ? Items.Count - 1 - i : i;
            var size = Turn(sizes[index]);
            if (Stretches) size.Y = space.Y;
            var beside = Offset(IsRow ? Vertical : Horizontal, space.Y - size.Y);
            // The first of a column is at the top, and so is what is aligned to the start.
            var corner = IsRow ? new Vector2(at, space.Y - beside - size.Y) : new Vector2(beside, space.X - at - size.X);
            Items[index].Rect.Place(this, room.Min + corner, Turn(size));
            at += size.X + spacing;
        }
    }

    /// Sizes the items for a room and answers what they cover of it, both as (along, across). A side of 0 sets no limit.
    Vector2 Share(Vector2 room)
    {
        float along = Math.Max(0, Items.Count - 1) * Turn(Spacing).X, across = 0, flexible = 0;
        sizes.Clear();
        foreach (var item in Items)
        {
            var size = item.Measure(IsRow ? 0 : room.Y);
            sizes.Add(size);
            along += Turn(size).X;
            flexible += Turn(item.Flexible).X;
        }
        if (flexible > 0 && room.X > 0)
        {
            for (var i = 0; i < Items.Count; i++) sizes[i] = Lengthen(Items[i], sizes[i], (room.X - along) * Turn(Items[i].Flexible).X / flexible);
            along = room.X;
        }
        foreach (var size in sizes) across = Math.Max(across, Turn(size).Y);
        return new(along, across);
    }

    /// In a row, the height follows the width: texts wrap.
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

    /// Where there is little room, many are small.
    public void ShrinkToFit() => Node.Scale = new(Math.Min(1, Node.Rect!.Size.X / Measure().X));
}

public sealed class ColumnLayout : StackLayout
{
    protected override bool IsRow => false;
}
