namespace Fernwick;

/// <summary>A cell of the merge board: its plate with the marks on it, and the element and cover that lie there.</summary>
public sealed class MergeBoardCell : Component
{
    readonly Sprite _cellIcon = null!;
    readonly Node _cellSelected = null!, _recommendArrow = null!, _recommendPlate = null!;

    public Coord Coord { get; private set; }
    public MergeBaseElement? MergeBaseElement { get; set; }
    public MergeCoverElement? MergeCoverElement { get; set; }

    /// <summary>Lowest sorting order of the pictures on this cell. The next cell begins `CellSortingOrders` higher.</summary>
    public int SortingOrder
    {
        get;
        set
        {
            field = value;
            MergeBaseElement?.UpdateSortingOrder();
            MergeCoverElement?.UpdateSortingOrder();
        }
    }

    public void Init(Coord coord)
    {
        (Coord, Node.Name) = (coord, coord.ToString());
        _cellIcon.SetSprite((coord.x + coord.y) % 2 == 0 ? "merge/board/plate_dark" : "merge/board/plate_light");
    }

    /// <summary>Cells of buildings have no plate, because buildings bring their own ground.</summary>
    public void EnableCellIcon(bool isEnabled) => _cellIcon.Node.Active = isEnabled;
    public void SelectCell(bool isSelected) => _cellSelected.Active = isSelected;

    /// <summary>Marks the element with an arrow, a light on the ground and a jumping picture.
    /// The arrow alone could also mean the element behind.</summary>
    public void EnableRecommendArrow(bool isEnabled)
    {
        _recommendArrow.Active = _recommendPlate.Active = isEnabled;
        MergeBaseElement?.MergeElementView?.ShowReady(isEnabled);
    }

    public bool IsRecommendArrowEnabled() => _recommendArrow.Active;

    /// <summary>True if the arrow was touched, which counts as a touch of the element below it.</summary>
    public bool IsArrowTouched(Vector2 worldPosition) =>
        _recommendArrow.Active && _recommendArrow.Find<Sprite>()!.HitsPicture(_recommendArrow.ToLocal(worldPosition));

    public new void Destroy()
    {
        Global.MergePlay.ForgetCell(this);
        MergeBaseElement?.Destroy();
        MergeCoverElement?.Destroy();
        (MergeBaseElement, MergeCoverElement) = (null, null);
        Node.Destroy();
    }
}
