namespace Fernwick;

/// <summary>Creates, moves and removes the objects on the cells.</summary>
public sealed partial class MergePlay
{
    // ---- things

    /// <summary>IDs of elements that the player has had on the board without a cover.</summary>
    readonly HashSet<int> _shownElementIDs = [];

    public bool HasShown(int elementID) => _shownElementIDs.Contains(elementID);

    /// <summary>Shows the element that the record has in this cell. Returns the new object,
    /// or null if the cell is empty or already showed the element.</summary>
    public MergeBaseElement? UpdateBaseElement(MergeData mergeInfo, Coord coord)
    {
        if (mergeInfo.GetMergeBaseElementData(coord) is not { } record)
        {
            DestroyMergeBaseElement(coord);
            return null;
        }
        if (Board.GetCell(record.coord) is not { } cell)
        {
            if (!IsShipCellCoord(coord)) Log.Error("Merge", $"UpdateBaseElement failed. cell is null. coord_ : {coord}, elementUID_ : {record.UID}");
            return null;
        }
        if (cell.MergeBaseElement is { } there && there.UID == record.UID && there.ID == record.ID)
        {
            there.CheckRewardBoxCanGenerate();
            return null;
        }
        DestroyMergeBaseElement(record.coord);
        var element = MakeBaseElement(mergeInfo, record, cell);
        SetMergeBaseElementToBoard(record.coord, element);
        element.InitAfterSetElementToBoard(mergeInfo);
        if (MergeIDs.IsLandmarkOrSite(record.ID)) HidePlates(element);
        return element;
    }

    MergeBaseElement MakeBaseElement(MergeData mergeInfo, MergeBaseElementData record, MergeBoardCell cell)
    {
        if (mergeInfo.GetMergeCoverElementData(record.coord) is null) _shownElementIDs.Add(record.ID);
        var path = $"Merge/Element/Base/mergeElement_{record.ID}";
        if (!Engine.Resources.Current.Exists(path)) path = "Merge/Element/Base/mergeElement_Default";
        var element = Template.Get(path).Instantiate(World.Current, cell.Node).Require<MergeBaseElement>();
        element.Node.Name = record.ID.ToString();
        element.InitBeforeSetElementToBoard(record.ID, record.UID, mergeInfo.currentEpisodeID);
        return element;
    }

    static void HidePlates(MergeBaseElement element)
    {
        foreach (var offset in element.GetCoordOffsetList()) Board.GetCell(element.Coord + offset)?.EnableCellIcon(false);
    }

    /// <summary>Creates an element that belongs to no cell yet. After its flight,
    /// the caller puts it into a cell with `SetMergeBaseElementToBoard`.</summary>
    public MergeBaseElement? CreateMergeBaseElementToTargetPos(MergeData mergeInfo, MergeBaseElementData element, Vector2 targetPos)
    {
        if (Board.GetCell(element.coord) is not { } cell) return null;
        var made = MakeBaseElement(mergeInfo, element, cell);
        made.Node.WorldPosition = targetPos;
        made.InitAfterSetElementToBoard(mergeInfo);
        return made;
    }

    /// <summary>Enters the element into its cells. If a hint points at the element, the hint moves with the element.</summary>
    public void SetMergeBaseElementToBoard(Coord coord, MergeBaseElement element)
    {
        var isHinted = _lastRecommendConsumeElementCell is { } hinted && !hinted.IsRecommendArrowEnabled() && hinted.Coord == element.Coord;
        foreach (var offset in element.GetCoordOffsetList()) if (Board.GetCell(coord + offset) is { } cell) cell.MergeBaseElement = element;
        element.SetCoord(coord);
        if (isHinted && Board.GetCell(coord) is { } target) PointAt(target);
    }

    public void RemoveMergeBaseElementFromBoard(Coord coord)
    {
        if (Board.GetCell(coord) is not { MergeBaseElement: { } element } cell) return;
        if (cell == _lastRecommendConsumeElementCell) cell.EnableRecommendArrow(false);
        RemoveMergeBaseElementFromBoard(element);
    }

    public void RemoveMergeBaseElementFromBoard(MergeBaseElement element)
    {
        foreach (var offset in element.GetCoordOffsetList())
            if (Board.GetCell(element.Coord + offset) is { } cell && cell.MergeBaseElement == element) cell.MergeBaseElement = null;
    }

    public void MoveMergeBaseElement(MergeBaseElement element, MergeBoardCell fromCell, MergeBoardCell toCell)
    {
        RemoveMergeBaseElementFromBoard(fromCell.Coord);
        SetMergeBaseElementToBoard(toCell.Coord, element);
        element.Node.SetParent(toCell.Node, true);
        PutBack(element);
        PlayLanding();
    }

    public void SwapMergeBaseElement(MergeBaseElement touchElement, MergeBaseElement releaseElement, MergeBoardCell touchCell,
        MergeBoardCell releaseCell)
    {
        RemoveMergeBaseElementFromBoard(touchCell.Coord);
        RemoveMergeBaseElementFromBoard(releaseCell.Coord);
        touchElement.ChangeSortingLayer(SortingLayers.BEAction);
        releaseElement.ChangeSortingLayer(SortingLayers.BEAction);
        Animations.PlayTweenSwapFlying(touchElement, releaseElement, () =>
        {
            SetMergeBaseElementToBoard(touchCell.Coord, releaseElement);
            SetMergeBaseElementToBoard(releaseCell.Coord, touchElement);
            touchElement.ChangeSortingLayer(SortingLayers.BE);
            releaseElement.ChangeSortingLayer(SortingLayers.BE);
            PlayLanding();
        });
    }

    public void DestroyMergeBaseElement(Coord coord)
    {
        if (Board.GetCell(coord)?.MergeBaseElement is not { } element) return;
        RemoveMergeBaseElementFromBoard(coord);
        element.Destroy();
    }

    // ---- covers

    public MergeCoverElement? UpdateCoverElement(MergeData mergeInfo, Coord coord)
    {
        if (mergeInfo.GetMergeCoverElementData(coord) is not { } record)
        {
            DestroyMergeCoverElement(coord);
            return null;
        }
        if (Board.GetCell(record.coord) is not { } cell)
        {
            Log.Error("Merge", $"UpdateCoverElement failed. cell is null. coord_ : {coord}, elementUID_ : {record.UID}");
            return null;
        }
        if (cell.MergeCoverElement is { } there && there.UID == record.UID && there.ID == record.ID) return null;
        DestroyMergeCoverElement(record.coord);
        var path = $"Merge/Element/Cover/mergeCoverElement_{record.ID}";
        if (!Engine.Resources.Current.Exists(path)) path = "Merge/Element/Cover/mergeCoverElement_Default";
        var cover = Template.Get(path).Instantiate(World.Current, cell.Node).Require<MergeCoverElement>();
        cover.Node.Name = record.ID.ToString();
        cover.InitBeforeSetElementToBoard(record.ID, record.UID, mergeInfo.currentEpisodeID);
        SetMergeCoverElementToBoard(record.coord, cover);
        cover.InitAfterSetElementToBoard(mergeInfo);
        ShowWhatIsUnderCover(record.coord);
        return cover;
    }

    void SetMergeCoverElementToBoard(Coord coord, MergeCoverElement cover)
    {
        foreach (var offset in cover.GetCoordOffsetList()) if (Board.GetCell(coord + offset) is { } cell) cell.MergeCoverElement = cover;
        cover.SetCoord(coord);
    }

    public void DestroyMergeCoverElement(Coord coord)
    {
        if (Board.GetCell(coord)?.MergeCoverElement is not { } cover) return;
        foreach (var offset in cover.GetCoordOffsetList()) if (Board.GetCell(cover.Coord + offset) is { } cell) cell.MergeCoverElement = null;
        cover.Destroy();
        ShowWhatIsUnderCover(coord);
    }

    void ShowWhatIsUnderCover(Coord coord)
    {
        if (Board.GetCell(coord)?.MergeBaseElement is not { } element) return;
        element.MergeElementView?.HideUnderCover();
        element.InitAnimations(MergeInfo);
    }

    // ---- methods that views and screens share

    /// <summary>Shows a thing that has arrived at a building site, in place of its sign.</summary>
    public void ShowDelivery(Coord coord, Action? consumeCallback)
    {
        if (Board.GetCell(coord)?.MergeBaseElement?.MergeElementView is { } view) view.ShowDelivery(consumeCallback);
        else consumeCallback?.Invoke();
    }

    /// <summary>Returns the picture that this episode has for the element, or else that of the first episode, or the common one.</summary>
    public string GetMergeBaseElementViewImagePath(int episodeID, int elementID)
    {
        var name = DataManager.I.GetMergeElementData(elementID) is { imageName: not "" and var own } ? own : elementID.ToString();
        foreach (var path in (ReadOnlySpan<string>)[$"merge/Episode_{episodeID}/{name}", $"merge/Episode_{Episode1}/{name}"])
            if (Engine.Resources.Current.Exists(path)) return path;
        return IslandLight.In($"merge/{name}", MergeIDs.IsLandmark(elementID) ? IslandLight.Of(episodeID).Building : "");
    }

    /// <summary>True if the element can't merge any further in this episode.</summary>
    public bool IsLastStage(int elementID) =>
        MergeIDs.CanMergeElementID(elementID) && DataManager.I.GetMergeElementData(elementID) is { } row
        && DataManager.I.GetEpisodeData(MergeInfo.currentEpisodeID)?.GetElementMaxStage(row.GetElementGroupID()) == row.Stage_Cooked;

    /// <summary>Shows sparks around an object that has just appeared.</summary>
    public static void ShowBurst(Node place) => Template.Get("Merge/Misc/Effect/particle_circle_explosion_forBoard").Instantiate(place.World, place);

    /// <summary>Puts a lifted or moved element back into the middle of its cell.</summary>
    static void PutBack(MergeBaseElement? element)
    {
        if (!element.Exists()) return;
        element.Node.Place(default);
        element.ChangeSortingLayer(SortingLayers.BE);
    }

    public static void PutBackElementAt(Coord coord) => PutBack(Board.GetCell(coord)?.MergeBaseElement);

    /// <summary>Plays the sound of an element that is put down: the sound of lifting, but deeper.</summary>
    public static void PlayLanding() => World.Current.Sounds.Play("sfx_element_drag", pitch: 0.75f);

    /// <summary>Lifts an element in front of all others, for a drag.</summary>
    public static void LiftElementAt(Coord coord)
    {
        if (Board.GetCell(coord)?.MergeBaseElement is not { } element) return;
        element.ChangeSortingLayer(SortingLayers.BEAction);
        element.Node.Scale = new(1.12f);
        World.Current.Sounds.Play("sfx_element_drag");
    }
}
