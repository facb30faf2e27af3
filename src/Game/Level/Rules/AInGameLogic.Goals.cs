namespace Fernwick;

/// Counts what dies toward the goals, and sends pieces to the elements that collect them from afar.
public abstract partial class AInGameLogic
{
    public delegate void GoalCount(AElement element, int goalID, int groupGoalID, int goalCount, int flyingGoalGroupIndex, int flyingGoalCount,
        float startScale, float endScale, bool useRandomOffsetUnit);
    public delegate void RemoteGoal(AElement fromElement, AElement toElement, int goalID, int groupGoalID, int flyingGoalGroupIndex,
        int flyingGoalCount, float startScale, float endScale, bool useRandomOffsetUnit);

    /// A count that the screen shows.
    public event GoalCount? ObtainUIGoalCount;

    /// Whoever shows the flight calls ApplyRemoteGoal when it has arrived.
    public event RemoteGoal? ObtainRemoteGoal;

    public void ObtainGoal(AElement element, int goalID, int groupGoalID, int goalCount, int flyingGoalGroupIndex, int flyingGoalCount,
        float startScale, float endScale, bool useRandomOffsetUnit)
    {
        if (Goals.ObtainGoal(goalID, groupGoalID, goalCount))
        {
            ObtainUIGoalCount?.Invoke(element, goalID, groupGoalID, goalCount, flyingGoalGroupIndex, flyingGoalCount, startScale, endScale,
                useRandomOffsetUnit);
            if (!IsFastMode()) Goals.UpdateInfo(true);
        }
        SendToReceiver(element, goalID, groupGoalID, flyingGoalGroupIndex, flyingGoalCount, startScale, endScale, useRandomOffsetUnit);
    }

    /// Counts now what is shown later.
    public bool ObtainGoal_ExceptUI(AElement element, int goalID, int groupGoalID, int goalCount, float startScale, float endScale)
    {
        var isCounted = Goals.ObtainGoal(goalID, groupGoalID, goalCount);
        SendToReceiver(element, goalID, groupGoalID, 0, 0, startScale, endScale, false);
        return isCounted;
    }

    public void ObtainGoal_OnlyUI(AElement element, int goalID, int groupGoalID, int goalCount, float startScale, float endScale)
    {
        ObtainUIGoalCount?.Invoke(element, goalID, groupGoalID, goalCount, 0, 0, startScale, endScale, false);
        if (!IsFastMode()) Goals.UpdateInfo(true);
    }

    // ---- elements that collect pieces of a colour

    void SendToReceiver(AElement element, int goalID, int groupGoalID, int groupIndex, int count, float startScale, float endScale,
        bool useRandomOffsetUnit)
    {
        if (!element.IsPiece() || FindReceiver(element.GetPieceColorType()) is not { } receiver) return;
        receiver.IncreaseReservedRemoteMatchHit();
        if (ObtainRemoteGoal is null || IsFastMode()) ApplyRemoteGoal(receiver.UID, element.GetPieceColorType());
        else ObtainRemoteGoal(element, receiver, goalID, groupGoalID, groupIndex, count, startScale, endScale, useRandomOffsetUnit);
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
