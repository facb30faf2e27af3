namespace Fernwick;

/// What is spoken of stands above the curtain: a goal that the player asks about, or all that is missing when the moves are gone.
public sealed partial class InGameManager
{
    /// What is overlooked hops, and again after a pause.
    internal const float PauseBetweenHops = 1.6f;
    static readonly Vector2 hop = new(0, 0.14f);

    /// A roof that hides one of them is in the way, too.
    public void HighlightGoals()
    {
        var missing = GoalManager.OpenGoals;
        Highlight(element => missing.Exists(goal => CountsFor(goal.ID, element)), alsoHidden: true);
    }

    public void HighlightGoal(int goalID) => Highlight(element => CountsFor(goalID, element), alsoHidden: false);

    /// Things that are still wanted hop.
    public void CallGoal(int goalID)
    {
        foreach (var element in Board.Elements) if (CountsFor(goalID, element)) Hop(element);
    }

    public void Hop(AElement element) => element.View?.Startle(hop);

    /// Groups that would hit what was touched in vain hop, and shine.
    public void CallHelpFor(Coord touched)
    {
        var held = ThingAt(touched);
        List<Coord> helpers = [];
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is not BE_Piece { PieceColorType: var color } || !Logic.IsValidInputTouch(cell.Coord)) continue;
            var at = cell.Coord;
            if (IsHit(at.Left()) || IsHit(at.Right()) || IsHit(at.Down()) || IsHit(at.Up()))
                Logic.PieceForms.RecurGetConnectedPiece(color, at, helpers);

            bool IsHit(Coord side) => ThingAt(side) == held && Board.IsValidSideMatchHit(side, color);
        }
        foreach (var coord in helpers)
        {
            Hop(Board.GetBaseElement(coord)!);
            ShowEffect("Effect/Misc/Help", Board.GetWorldPos(coord));
        }

        AElement? ThingAt(Coord coord) => Board.GetCellInView(coord) is { } cell ? (AElement?)cell.CoverElement ?? cell.BaseElement : null;
    }

    /// Also what a goal comes out of, such as a machine full of sweets.
    internal static bool CountsFor(int goalID, AElement element) => element.ID == goalID || element.GroupGoalID == goalID
        || DataManager.I.GetElementGoalData(goalID)?.tutorialElementIDs.Contains(element.ID) is true;

    /// With what lies over it, or below. A board that has nothing of it stays in the light.
    void Highlight(Func<AElement, bool> isMeant, bool alsoHidden)
    {
        var isAny = false;
        foreach (var cell in Board.Cells)
        {
            var isHidden = !alsoHidden && cell.CoverElement?.GetCoverBaseElementViewType() == CoverBaseElementViewType.ViewOff;
            if ((isHidden || !IsMeant(cell.BaseElement)) && !IsMeant(cell.CoverElement)) continue;
            Raise(cell.BaseElement?.View);
            Raise(cell.CoverElement?.View);
            isAny = true;
        }
        BoardCoverManager.ShowCover(isAny);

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
