namespace Fernwick;

/// <summary>Opens the box about a touched element, and keeps it open when the element is dragged.</summary>
public sealed class UIMergeElementInfoInvoker : Component
{
    UIMergeElementInfo _mergeElementInfo = null!;
    uint _selectedElementUID;

    static MergePlay MergePlay => Global.MergePlay;
    static MergeData MergeInfo => MergePlay.MergeInfo;

    protected override void OnEnable()
    {
        MergePlay.OnBeforeProtocol_TouchBoard += BeforeTouch;
        MergePlay.OnAfterProtocol_TouchBoard += AfterTouch;
        MergePlay.OnBeforeProtocol_DragBoard += BeforeDrag;
        MergePlay.OnAfterProtocol_DragBoard += AfterDrag;
        MergePlay.OnAfterProtocol_InsertToElementInventory += AfterInsert;
        MergePlay.OnFeastOver += ShowLeftovers;
        _mergeElementInfo.OnLeftoverGone += ShowNextLeftover;
    }

    protected override void OnDisable()
    {
        MergePlay.OnBeforeProtocol_TouchBoard -= BeforeTouch;
        MergePlay.OnAfterProtocol_TouchBoard -= AfterTouch;
        MergePlay.OnBeforeProtocol_DragBoard -= BeforeDrag;
        MergePlay.OnAfterProtocol_DragBoard -= AfterDrag;
        MergePlay.OnAfterProtocol_InsertToElementInventory -= AfterInsert;
        MergePlay.OnFeastOver -= ShowLeftovers;
        _mergeElementInfo.OnLeftoverGone -= ShowNextLeftover;
    }

    public void UnselectCellAndCloseElementInfo()
    {
        MergePlay.UnselectCell();
        _mergeElementInfo.Close(true);
    }

    void Deselect()
    {
        UnselectCellAndCloseElementInfo();
        _selectedElementUID = 0;
    }

    /// <summary>Selects an element, as if the player had touched it.</summary>
    public void Show(uint elementUID)
    {
        _selectedElementUID = elementUID;
        ShowSelected();
    }

    void ShowSelected()
    {
        if (_selectedElementUID == 0 || MergeInfo.GetMergeBaseElementData(_selectedElementUID) is null)
        {
            Deselect();
            return;
        }
        MergePlay.SelectCell(MergeInfo, _selectedElementUID);
        _mergeElementInfo.SetInfo(_selectedElementUID, -1, MergePlay.UnselectCell);
    }

    /// <summary>Called when a building is finished. Opens the box about an element without a use, because things that were made for the building may
    /// be in the way now. Does nothing on a finished island, which is cleared anyway.</summary>
    void ShowLeftovers()
    {
        if (!_mergeElementInfo.Node.IsActive && !Episodes.CheckComplete(MergeInfo)) ShowNextLeftover();
    }

    /// <summary>Opens the box about the next element without a use, so that another press of the same button removes that element, too.</summary>
    void ShowNextLeftover()
    {
        var rules = Global.MergeHost.MergeRules;
        if (rules.FindLeastUseful(MergeInfo) is not { } next || rules.IsOfUse(MergeInfo, next.ID)
            || MergeRules.LeadsToTreasure(MergeInfo, next.ID)) return;
        Show(next.UID);
    }

    /// <summary>Called before a tap is carried out. Selects the tapped element, unless it is hidden by thick fog or a parcel.</summary>
    void BeforeTouch(Coord coord)
    {
        Deselect();
        if (MergeInfo.GetMergeBaseElementData(coord) is { } element && MergeRules.IsInReach(MergeInfo, element)) _selectedElementUID = element.UID;
    }

    void AfterTouch(Coord coord) => ShowSelected();

    void BeforeDrag(Coord from, Coord to)
    {
        if (MergePlay.GetLastSelectedCell() is null) _selectedElementUID = 0;
        if (MergeInfo.GetMergeBaseElementData(from) is null || MergeInfo.GetMergeCoverElementData(from) is not null) Deselect();
    }

    void AfterDrag(Coord from, Coord to)
    {
        var (target, isCovered) = (MergeInfo.GetMergeBaseElementData(to), MergeInfo.GetMergeCoverElementData(to) is not null);
        if (target is null ? isCovered : target.UID == _selectedElementUID && from == to) return;
        if (target is not null && target.UID != _selectedElementUID
            && (isCovered || MergeIDs.IsLandmarkOrSite(target.ID))) return;
        if (target is null || target.UID != _selectedElementUID) Deselect();
        else ShowSelected();
    }

    void AfterInsert(Protocol_MergeSystem_InsertToElementInventory.ResponseParam? response)
    {
        if (response is null || MergeManager.I.Board.FindMergeBaseElement(response.elementUID) is null || response.elementUID != _selectedElementUID)
            Deselect();
    }
}
