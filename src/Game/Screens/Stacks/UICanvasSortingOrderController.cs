namespace Fernwick;

/// Gives the canvas of its node a drawing order relative to the screen that it belongs to.
public sealed class UICanvasSortingOrderController : Component
{
    Canvas? _canvas;
    int _originSortingOrder;

    public void SetSortingOrder(int parentSortOrder, int sortOrder)
    {
        if (_canvas is null)
        {
            _canvas = Get<Canvas>() ?? Node.Add<Canvas>();
            // A screen's own canvas starts from nothing; those inside of it keep their steps.
            if (Get<AUIComponent>() is null) _originSortingOrder = _canvas.SortingOrder;
        }
        _canvas.SortingOrder = parentSortOrder + sortOrder + _originSortingOrder;
    }
}
