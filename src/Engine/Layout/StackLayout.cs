using System.Numerics;

namespace Engine;

/// Children side by side, from the left or, reversed, from the right; or one below the other from the top.
public abstract class StackLayout : LayoutGroup
{
    readonly List<float> lengths = [];

    public bool IsReversed { get; set; }

    /// Makes all children as high (in a row) or as wide (in a column) as the room.
    public bool Stretches { get; set; }

    protected abstract bool IsRow { get; }

    /// A size as (along, across) the direction of the stack, and back.
    Vector2 Turn(Vector2 size) => IsRow ? size : new(size.Y, size.X);

    public override Vector2 Measure(float width = 0)
    {
        Collect();
        var total = new Vector2(Math.Max(0, Items.Count - 1) * Turn(Spacing).X, 0);
        var room = IsRow || width <= 0 ? 0 : width - PaddingSize.X;
        foreach (var item in Items)
        {
            var size = Turn(PreferredSizeOf(item, room));
            total = new(total.X + size.X, Math.Max(total.Y, size.Y));
        }
        return Turn(total) + PaddingSize;
    }

    protected override void Place(Box room)
    {
        var space = Turn(room.Size);
        var spacing = Turn(Spacing).X;
        float used = Math.Max(0, Items.Count - 1) * spacing, flexible = 0;
        lengths.Clear();
        foreach (var item in Items)
        {
            var length = Turn(PreferredSizeOf(item, IsRow ? 0 : room.Width)).X;
            lengths.Add(length);
            used += length;
            flexible += Turn(FlexibleOf(item)).X;
        }
        var free = space.X - used;
        var at = flexible > 0 && free > 0 ? 0 : Offset(IsRow ? Horizontal : Vertical, free);
        for (var i = 0; i < Items.Count; i++)
        {
            var index = IsReversed ? Items.Count - 1 - i : i;
            var item = Items[index];
            var length = lengths[index] + (flexible > 0 && free > 0 ? free * Turn(FlexibleOf(item)).X / flexible : 0);
            var across = Stretches ? space.Y : Math.Min(space.Y, Turn(PreferredSizeOf(item, IsRow ? 0 : room.Width)).Y);
            var beside = Offset(IsRow ? Vertical : Horizontal, space.Y - across);
            // The first of a column is at the top, and so is what is aligned to the start.
            var corner = IsRow ? new Vector2(at, space.Y - beside - across) : new Vector2(beside, space.X - at - length);
            Put(item, room.Min + corner, Turn(new(length, across)));
            at += length + spacing;
        }
    }
}

public sealed class RowLayout : StackLayout
{
    protected override bool IsRow => true;
}

public sealed class ColumnLayout : StackLayout
{
    protected override bool IsRow => false;
}
