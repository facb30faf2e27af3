namespace Fernwick;

/// <summary>Counts dying elements for the goals, and sends pieces to the elements that collect them from afar.</summary>
public sealed partial class InGameGoalManager
{
    bool _lockedCheckAfterCompleteGenerate;

    /// <summary>Raised when an element has counted for a goal, to show that on the screen.</summary>
    public event Action<ObtainedGoal>? ObtainUIGoalCount;

    /// <summary>Raised when another element collects a piece. The listener shows its flight,
    /// and calls `ApplyRemoteGoal` when it has arrived.</summary>
    public event Action<ObtainedGoal, AElement>? ObtainRemoteGoal;

    /// <summary>Counts the goal, and lets the screen show that.</summary>
    public void ObtainGoal(ObtainedGoal goal)
    {
        if (ObtainGoal(goal.ID, goal.GroupID)) ObtainGoal_OnlyUI(goal);
        SendToReceiver(goal);
    }

    /// <summary>Counts the goal now. `ObtainGoal_OnlyUI` shows it later.</summary>
    public bool ObtainGoal_ExceptUI(ObtainedGoal goal)
    {
        var isCounted = ObtainGoal(goal.ID, goal.GroupID);
        SendToReceiver(goal);
        return isCounted;
    }

    public void ObtainGoal_OnlyUI(ObtainedGoal goal)
    {
        ObtainUIGoalCount?.Invoke(goal);
        if (!Logic.IsFastMode()) UpdateInfo(true);
    }

    // ---- elements that collect pieces of a colour

    void SendToReceiver(ObtainedGoal goal)
    {
        var color = goal.Element.GetPieceColorType();
        if (!goal.Element.IsPiece() || FindReceiver(color) is not { } receiver) return;
        receiver.IncreaseReservedRemoteMatchHit();
        if (ObtainRemoteGoal is null || Logic.IsFastMode()) ApplyRemoteGoal(receiver.UID, color);
        else ObtainRemoteGoal(goal, receiver);
    }

    /// <summary>Returns the element that collects the next piece of this colour: the first in their order that needs more pieces than are already
    /// flying there. Null if there is none.</summary>
    AElement? FindReceiver(PieceColorType color)
    {
        AElement? found = null;
        foreach (var element in Board.RemoteMatchHitElements)
        {
            if (element.IsDead || element.IsReadyToDie() || !element.IsValidRemoteMatchHit(color)
                || element.ReservedRemoteMatchHit >= element.GetRemainRemoteGoalCount()) continue;
            if (found is null || element.GetCurrRemoteGoalOrder() < found.GetCurrRemoteGoalOrder()) found = element;
        }
        return found;
    }

    public void ApplyRemoteGoal(uint elementUID, PieceColorType remoteMatchHitColorType) =>
        Board.GetElement(elementUID)?.RemoteMatchHit(remoteMatchHitColorType);

    // ---- elements that wait for a goal

    public void CheckAfterCompleteGoal(int goalID)
    {
        foreach (var element in Board.MakeElementList()) element.CheckAfterCompleteGoal(goalID);
    }

    /// <summary>Stops elements from making more products once the board has as many as the goal still needs.</summary>
    public void CheckAfterCompleteGenerate(int elementID, int groupGoalID)
    {
        if (_lockedCheckAfterCompleteGenerate || GetGoalInfo(elementID, groupGoalID) is not { enabledCheckAfterCompleteGenerate: true } goal)
            return;
        var template = ElementResManager.GetElementResource(elementID);
        var available = template is null
            ? Board.GetElementCount(elementID) : Board.GetGuaranteedElementCountForGoal([.. template.offspringData.guaranteedGoals]);
        if (available < goal.remainingCount) return;
        foreach (var element in Board.MakeElementList())
            if (!element.CheckAfterCompleteGenerate(elementID) && groupGoalID != 0) element.CheckAfterCompleteGenerate(groupGoalID);
    }

    /// <summary>Called when an element is on its way to the board. The element counts as if it were there already.</summary>
    public void AddReservedElementID(int elementID)
    {
        Board.AddReservedElementID(elementID);
        CheckAfterCompleteGenerate(elementID, GetGroupGoalID(elementID));
    }

    public void SetLockedCheckAfterCompleteGenerate(bool locked) => _lockedCheckAfterCompleteGenerate = locked;
}
