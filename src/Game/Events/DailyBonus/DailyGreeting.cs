namespace Fernwick;

/// What the host greets with on a new day: the nearest goal, but not in the words of the day before.
public static class DailyGreeting
{
    public static GoalAhead? Choose(PlayerView player)
    {
        var (notes, today) = (Global.Notes!, Calendar.LocalDayOf(GameTimeManager.UtcNow));
        var goal = Choose(GoalAhead.FindAll(player), notes.greetedWith, notes.greetedDay == today);
        if (goal is not null) Global.ChangeNotes(notes => (notes.greetedWith, notes.greetedDay) = (goal.TextID, today));
        return goal;
    }

    /// Within a day it stays with its words.
    internal static GoalAhead? Choose(List<GoalAhead> goals, string greetedWith, bool isSameDay) =>
        goals.Find(goal => goal.TextID == greetedWith == isSameDay) ?? goals.FirstOrDefault();
}
