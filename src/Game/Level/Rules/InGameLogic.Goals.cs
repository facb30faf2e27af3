namespace Fernwick;

/// Counts what dies toward the goals, and sends pieces to the elements that collect them from afar.
public sealed partial class InGameLogic
{
    /// One that the screen counts.
    public event Action<ObtainedGoal>? ObtainUIGoalCount;

    /// One that another element collects. Whoever shows the flight calls ApplyRemoteGoal when it has arrived.
    public event Action<ObtainedGoal, AElement>? ObtainRemoteGoal;

    public void ObtainGoal(ObtainedGoal goal)
    {
        if (Goals.ObtainGoal(goal.ID, goal.GroupID)) ObtainGoal_OnlyUI(goal);
        SendToReceiver(goal);
    }

    /// Counts now what is shown later.
    public bool ObtainGoal_ExceptUI(ObtainedGoal goal)
    {
        var isCounted = Goals.ObtainGoal(goal.ID, goal.GroupID);
        SendToReceiver(goal);
        return isCounted;
    }

    public void ObtainGoal_OnlyUI(ObtainedGoal goal)
    {
        ObtainUIGoalCount?.Invoke(goal);
        if (!IsFastMode()) Goals.UpdateInfo(true);
    }

    // ---- elements that collect pieces of a colour

    void SendToReceiver(ObtainedGoal goal)
    {
        var color = goal.Element.GetPieceColorType();
        if (!goal.Element.IsPiece() || FindReceiver(color) is not { } receiver) return;
        receiver.IncreaseReservedRemoteMatchHit();
        if (ObtainRemoteGoal is null || IsFastMode()) ApplyRemoteGoal(receiver.UID, color);
        else ObtainRemoteGoal(goal, receiver);
    }

    /// The first in turn that still has room for more than what is on its way.
    AElement? FindReceiver(PieceColorType color)
    {
        AElement? found = null;
        foreach (var element in _board.RemoteMatchHitElements)
        {
            if (element.IsDead || element.IsReadyToDie() || !element.IsValidRemoteMatchHit(color)
                || element.ReservedRemoteMatchHit >= element.GetRemainRemoteGoalCount()) continue;
            if (found is null || element.GetCurrRemoteGoalOrder() < found.GetCurrRemoteGoalOrder()) found = element;
        }
        return found;
    }

    public void ApplyRemoteGoal(uint elementUID, PieceColorType remoteMatchHitColorType) =>
        _board.GetElement(elementUID)?.RemoteMatchHit(remoteMatchHitColorType);

    // ---- elements that wait for a goal

    public void CheckAfterCompleteGoal(int goalID)
    {
        foreach (var element in _board.MakeElementList()) element.CheckAfterCompleteGoal(goalID);
    }

    /// Once as many are on the board as the goal needs, nothing more need be brought forth.
    public void CheckAfterCompleteGenerate(int elementID, int groupGoalID)
    {
        if (_lockedCheckAfterCompleteGenerate || Goals.GetGoalInfo(elementID, groupGoalID) is not { enabledCheckAfterCompleteGenerate: true } goal)
            return;
        var template = ElementResManager.GetElementResource(elementID);
        var available = template is null
            ? _board.GetElementCount(elementID) : _board.GetGuaranteedElementCountForGoal([.. template.offspringData.guaranteedGoals]);
        if (available < goal.remainingCount) return;
        foreach (var element in _board.MakeElementList())
            if (!element.CheckAfterCompleteGenerate(elementID) && groupGoalID != 0) element.CheckAfterCompleteGenerate(groupGoalID);
    }

    /// On its way to the board: it counts as there already.
    void AddReservedElementID(int elementID)
    {
        _board.AddReservedElementID(elementID);
        CheckAfterCompleteGenerate(elementID, InGameGoalManager.GetGroupGoalID(elementID));
    }

    public bool IsValidJumpTarget(BoardCell targetCell) =>
        targetCell.BaseElement is { } element && element.IsValidFalling() && element.GetJumpTypeForNonFalling() == JumpType.None
            && targetCell.CoverElement?.IsValidHold() is not true;
}
