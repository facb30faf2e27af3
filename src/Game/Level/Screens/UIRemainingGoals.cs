namespace Fernwick;

/// The goals that are still open.
public sealed class UIRemainingGoals : Component
{
    /// So long after its lesson a thing is known.
    const int LevelsToKnow = 10;

    /// One for each of the most goals that a level has.
    readonly List<UIGoalSlot> _slots = [];

    /// The one thing that is missing, if it isn't won by simply tapping it. 0 if there is none.
    public static int FindLast(InGameGoalManager goals) =>
        goals.OpenGoals is [{ ID: var goalID }] && ElementResManager.GetElementResource(goalID)?.IsPiece() is false ? goalID : 0;

    /// Whether it has been no news for some levels.
    public static bool IsKnown(int goalID)
    {
        int[] elementIDs = [goalID, .. DataManager.I.GetElementGoalData(goalID)?.tutorialElementIDs ?? []];
        return Global.Player is { } player && DataManager.I.GetDatas<TutorialData>(DataManager.Key.TutorialData).Any(lesson =>
            lesson.GetReleaseLevelInfo(DataManager.I).level + LevelsToKnow <= player.Level
            && lesson.highlightElementIDList.Intersect(elementIDs).Any());
    }

    /// The numbers that stand above the board, too. The last thing of a kind is shown as it is there, if it takes several hits.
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
