namespace Fernwick;

/// A cell of the merge board: its plate with the marks on it, and what it carries.
public sealed class MergeBoardCell : Component
{
    readonly Sprite _cellIcon = null!;
    readonly Node _cellSelected = null!, _recommendArrow = null!, _recommendPlate = null!;

    public Coord Coord { get; private set; }
    public MergeBaseElement? MergeBaseElement { get; set; }
    public MergeCoverElement? MergeCoverElement { get; set; }

    /// How far in front it lies. What stands on it begins there; the next cell begins 40 later.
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

    /// A building has its own ground.
    public void EnableCellIcon(bool isEnabled) => _cellIcon.Node.Active = isEnabled;
    public void SelectCell(bool isSelected) => _cellSelected.Active = isSelected;

    /// Pictures behind reach up to the arrow: the light on the ground shows what it points to, and that hops.
    public void EnableRecommendArrow(bool isEnabled)
    {
        _recommendArrow.Active = _recommendPlate.Active = isEnabled;
        MergeBaseElement?.MergeElementView?.ShowReady(isEnabled);
    }

    public bool IsRecommendArrowEnabled() => _recommendArrow.Active;

    /// Whoever touches the arrow means what it points to.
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
