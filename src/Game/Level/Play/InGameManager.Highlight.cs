namespace Fernwick;

/// <summary>Shows elements above the dimmed board: those of a goal that the player asks about,
/// or all that are missing when the moves are used up.</summary>
public sealed partial class InGameManager
{
    /// <summary>Seconds between two hops of an element that the player overlooks.</summary>
    internal const float PauseBetweenHops = 1.6f;
    static readonly Vector2 _hop = new(0, 0.14f);

    /// <summary>Shows all elements that count for an open goal above the dimmed board, even elements under a roof.</summary>
    public void HighlightGoals()
    {
        var missing = GoalManager.OpenGoals;
        Highlight(element => missing.Exists(goal => CountsFor(goal.ID, element)), alsoHidden: true);
    }

    public void HighlightGoal(int goalID) => Highlight(element => CountsFor(goalID, element), alsoHidden: false);

    /// <summary>Lets the elements of a goal hop.</summary>
    public void CallGoal(int goalID)
    {
        foreach (var element in Board.Elements) if (CountsFor(goalID, element)) Hop(element);
    }

    public void Hop(AElement element) => element.View?.Nudge(_hop);

    /// <summary>Called when the player has tapped an element that a tap can't clear.
    /// Makes the groups of pieces that would hit this element hop and shine.</summary>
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

    /// <summary>Returns true if the element counts for the goal, or makes elements that do, such as a machine full of sweets.</summary>
    internal static bool CountsFor(int goalID, AElement element) => element.ID == goalID || element.GroupGoalID == goalID
        || DataManager.I.GetElementGoalData(goalID)?.tutorialElementIDs.Contains(element.ID) is true;

    /// <summary>Dims the board, except for cells with an element that `isMeant` accepts. If there is no such cell, the board is not dimmed.
    /// `alsoHidden`: true to include elements that a cover hides.</summary>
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
        view?.ChangeSortingLayer(SortingLayers.BE, SortingLayers.HighlightBE);
        view?.ChangeSortingLayer(SortingLayers.BEWithCE, SortingLayers.HighlightBEWithCE);
        view?.ChangeSortingLayer(SortingLayers.CEArray, SortingLayers.HighlightCEArray);
    }

    public void EndHighlight()
    {
        foreach (var element in Board.Elements) element.View?.ResetSortingLayer();
        BoardCoverManager.ShowCover(false);
    }
}
