namespace Fernwick;

/// Gives the canvas of its node a drawing order relative to the screen that it belongs to.
public sealed class UICanvasSortingOrderController : Component
{
    Canvas? canvas;
    int originSortingOrder;

    public void SetSortingOrder(int parentSortOrder, int sortOrder)
    {
        if (canvas is null)
        {
            canvas = Get<Canvas>() ?? Node.Add<Canvas>();
            // A screen's own canvas starts from nothing; those inside of it keep their steps.
            if (Get<AUIComponent>() is null) originSortingOrder = canvas.SortingOrder;
        }
        canvas.SortingOrder = parentSortOrder + sortOrder + originSortingOrder;
        Node.Z = -sortOrder;
    }
}
