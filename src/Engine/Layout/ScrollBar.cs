using System.Numerics;

namespace Engine;

/// <summary>Shows which part of a list is seen, and scrolls it when the handle is dragged. Upright if it is higher than wide.
/// The handle is hidden while everything is seen.</summary>
public sealed class ScrollBar : Component, IPointerDown, IDrag
{
    /// <summary>Smallest part of the bar that the handle takes, however long the list is.</summary>
    const float ShortestHandle = 0.08f;

    public required ScrollView View { get; set; }

    /// <summary>The part of the bar that can be dragged: a node below this one.</summary>
    public required Node Handle { get; set; }

    /// <summary>Distance from the start of the handle to the point where it was seized, as a part of the bar.</summary>
    float _grip;

    UIRect Rect => Node.Rect!;
    bool IsUpright => Rect.Size.Y > Rect.Size.X;
    float Along(Vector2 point) => IsUpright ? point.Y : point.X;
    float Length => Math.Max(ShortestHandle, Along(View.SeenPart));
    float Start => Along(View.NormalizedPosition) * (1 - Length);

    void Show(ScrollView view)
    {
        Handle.Active = Along(view.SeenPart) < 1;
        var start = Math.Clamp(Start, 0, 1 - Length);
        var rect = Handle.AddRect();
        rect.AnchorMin = IsUpright ? new(0, start) : new(start, 0);
        rect.AnchorMax = IsUpright ? new(1, start + Length) : new(start + Length, 1);
        rect.OffsetMin = rect.OffsetMax = default;
    }

    public void OnPointerDown(PointerPress press)
    {
        _grip = PlaceOf(press) - Start;
        if (_grip >= 0 && _grip <= Length) return;
        // After a press beside the handle, the middle of the handle moves to the pointer.
        _grip = Length / 2;
        OnDrag(press);
    }

    public void OnDrag(PointerPress press)
    {
        if (Length >= 1) return;
        var position = Math.Clamp((PlaceOf(press) - _grip) / (1 - Length), 0, 1);
        View.NormalizedPosition = IsUpright ? View.NormalizedPosition with { Y = position } : View.NormalizedPosition with { X = position };
    }

    /// <summary>Returns the pointer's place on the bar, from 0 at the lower or left end to 1.</summary>
    float PlaceOf(PointerPress press) => Along((Node.ToLocal(press.Position) - Rect.Box.Min) / Rect.Size);

    public void OnBeginDrag(PointerPress press) { }
    public void OnEndDrag(PointerPress press) { }
    public void OnPointerUp(PointerPress press) { }

    protected override void OnEnable()
    {
        View.Moved += Show;
        Show(View);
    }

    protected override void OnDisable() => View.Moved -= Show;
}
