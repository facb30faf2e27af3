namespace Engine;

/// <summary>A component with a place in the order of drawing: its own layer and order, or else those of the canvas above.</summary>
public abstract class Sorted : Component
{
    public int SortingLayer { get => OwnLayer ?? 0; set => OwnLayer = value; }
    public int SortingOrder { get => OwnOrder ?? 0; set => OwnOrder = value; }

    internal int? OwnLayer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (IsCreated) World.TreeChanged();
        }
    }

    internal int? OwnOrder
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (IsCreated) World.TreeChanged();
        }
    }
}
