namespace Fernwick;

/// What is spoken of stands above the curtain: a goal that the player asks about, or all that is missing when the moves are gone.
public sealed partial class InGameManager
{
    /// A roof that hides one of them is in the way, too.
    public void HighlightGoals() =>
        Highlight(element => GoalManager.GetGoalInfo(element.ID, element.GroupGoalID) is { remainingCount: > 0 }, alsoHidden: true);

    /// With what lies over it, or below.
    public void Highlight(Func<AElement, bool> isMeant, bool alsoHidden = false)
    {
        foreach (var cell in Board.Cells)
        {
            var isHidden = !alsoHidden && cell.CoverElement?.GetCoverBaseElementViewType() == CoverBaseElementViewType.ViewOff;
            if ((isHidden || !IsMeant(cell.BaseElement)) && !IsMeant(cell.CoverElement)) continue;
            Raise(cell.BaseElement?.View);
            Raise(cell.CoverElement?.View);
        }
        BoardCoverManager.ShowCover(true);

        bool IsMeant(AElement? element) => element is not null && isMeant(element);
    }

    static void Raise(ElementView? view)
    {
        view?.ChangeSortingLayer(SortingLayers.BE, SortingLayers.HIGHLIGHT_BE);
        view?.ChangeSortingLayer(SortingLayers.BE_CE, SortingLayers.HIGHLIGHT_BE_CE);
        view?.ChangeSortingLayer(SortingLayers.CE_ARRAY, SortingLayers.HIGHLIGHT_CE_ARRAY);
    }

    public void EndHighlight()
    {
        foreach (var element in Board.Elements) element.View?.ResetSortingLayer();
        BoardCoverManager.ShowCover(false);
    }
}
