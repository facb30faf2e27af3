namespace Fernwick;

/// <summary>Sets the sorting order of a canvas relative to the screen that it belongs to.</summary>
public sealed class UICanvasSortingOrderController : Component
{
    Canvas? _canvas;
    int _originSortingOrder;

    public void SetSortingOrder(int parentSortOrder, int sortOrder)
    {
        if (_canvas is null)
        {
            _canvas = Get<Canvas>() ?? Node.Add<Canvas>();
            // Canvases inside a screen keep their authored order; the screen's own begins at 0.
            if (Get<AUIComponent>() is null) _originSortingOrder = _canvas.SortingOrder;
        }
        _canvas.SortingOrder = parentSortOrder + sortOrder + _originSortingOrder;
    }
}
