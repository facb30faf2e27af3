namespace Fernwick;

/// <summary>The goals that are still open.</summary>
public sealed class UIRemainingGoals : Component
{
    /// <summary>Levels from the lesson about an element until the element counts as known.</summary>
    const int LevelsToKnow = 10;

    /// <summary>One slot for each goal that a level can have.</summary>
    readonly List<UIGoalSlot> _slots = [];

    /// <summary>Returns the ID of the only open goal; 0 if there are more, or if it is a piece, which needs no explanation.</summary>
    public static int FindLast(InGameGoalManager goals) =>
        goals.OpenGoals is [{ ID: var goalID }] && ElementResManager.GetElementResource(goalID)?.IsPiece() is false ? goalID : 0;

    /// <summary>Returns true if the player had the lesson about this goal some levels ago.</summary>
    public static bool IsKnown(int goalID)
    {
        int[] elementIDs = [goalID, .. DataManager.I.GetElementGoalData(goalID)?.tutorialElementIDs ?? []];
        return Global.Player is { } player && DataManager.I.GetDatas<TutorialData>().Any(lesson =>
            lesson.GetReleaseLevelInfo(DataManager.I).level + LevelsToKnow <= player.Level
            && lesson.highlightElementIDList.Intersect(elementIDs).Any());
    }

    /// <summary>Shows the open goals with the same numbers as above the board. If a goal needs only one more element, which takes several hits, this
    /// element is shown as it looks on the board.</summary>
    public void SetInfo(InGameGoalManager goals)
    {
        var open = goals.OpenGoals;
        Show([.. open.Select(static goal => (goal.ID, goal.remainingCount))]);
        for (var i = 0; i < open.Count; i++)
            if (goals.FindLastThing(open[i]) is BE_Common { IsHitOften: true } thing) _slots[i].ShowAsItStands(thing);
    }

    public void SetInfo(IReadOnlyList<InGameLevelSubData_Brief.GoalData> goals) => Show([.. goals.Select(static goal => (goal.ID, goal.count))]);

    void Show((int ID, int Count)[] goals)
    {
        for (var i = 0; i < _slots.Count; i++)
        {
            _slots[i].Node.Active = i < goals.Length;
            if (i < goals.Length) _slots[i].SetInfo(goals[i].ID, goals[i].Count);
        }
        Node.Require<RowLayout>().ShrinkToFit();
    }
}
