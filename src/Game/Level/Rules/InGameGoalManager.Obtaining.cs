namespace Fernwick;

/// Counts what dies toward the goals, and sends pieces to the elements that collect them from afar.
public sealed partial class InGameGoalManager
{
    bool _lockedCheckAfterCompleteGenerate;

    /// One that the screen counts.
    public event Action<ObtainedGoal>? ObtainUIGoalCount;

    /// One that another element collects. Whoever shows the flight calls ApplyRemoteGoal when it has arrived.
    public event Action<ObtainedGoal, AElement>? ObtainRemoteGoal;

    public void ObtainGoal(ObtainedGoal goal)
    {
        if (ObtainGoal(goal.ID, goal.GroupID)) ObtainGoal_OnlyUI(goal);
        SendToReceiver(goal);
    }

    /// Counts now what is shown later.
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

    /// The first in turn that still has room for more than what is on its way.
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

    /// Once as many are on the board as the goal needs, nothing more need be brought forth.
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

    /// On its way to the board: it counts as there already.
    public void AddReservedElementID(int elementID)
    {
        Board.AddReservedElementID(elementID);
        CheckAfterCompleteGenerate(elementID, GetGroupGoalID(elementID));
    }

    public void SetLockedCheckAfterCompleteGenerate(bool locked) => _lockedCheckAfterCompleteGenerate = locked;
}
