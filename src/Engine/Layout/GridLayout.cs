using System.Numerics;

namespace Engine;

/// <summary>Places children of one size in rows, filled from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set; } = new(100);

    /// <summary>Cells in a row; 0: as many as fit into the width.</summary>
    public int Columns { get; set; }

    /// <summary>Centres the last row if it is not full.</summary>
    public bool CentersLastRow { get; set; }

    protected override Vector2 MeasureItems(float width) => Extent(ColumnsIn(width));

    protected override void PlaceItems(Box room)
    {
        var columns = ColumnsIn(room.Width);
        var free = room.Size - Extent(columns);
        var left = room.X + Offset(Horizontal, free.X);
        var top = room.Top - Offset(Vertical, free.Y);
        var missing = CentersLastRow ? RowsOf(columns) * columns - Items.Count : 0;
        for (var i = 0; i < Items.Count; i++)
        {
            var cell = new Vector2(i % columns + (i >= Items.Count + missing - columns ? missing / 2f : 0), i / columns) * (CellSize + Spacing);
            Items[i].Rect.Place(this, new(left + cell.X, top - cell.Y - CellSize.Y), CellSize);
        }
    }

    int ColumnsIn(float width)
    {
        if (Columns > 0) return Columns;
        return width <= 0 ? Math.Max(1, Items.Count) : Math.Max(1, (int)((width + Spacing.X + 0.01f) / (CellSize.X + Spacing.X)));
    }

    int RowsOf(int columns) => (Items.Count + columns - 1) / columns;

    Vector2 Extent(int columns)
    {
        if (Items.Count == 0) return default;
        var cells = new Vector2(Math.Min(columns, Items.Count), RowsOf(columns));
        return cells * (CellSize + Spacing) - Spacing;
    }
}
