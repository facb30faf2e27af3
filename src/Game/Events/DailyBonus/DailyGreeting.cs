namespace Fernwick;

/// How the host greets today: with other words than yesterday. Whoever has never been given anything has not been away, either.
public static class DailyGreeting
{
    const int Count = 5;

    /// Levels that many play in one go.
    const int Near = 3;

    public static string TextID => GameTimeManager.Now is { Month: 1, Day: 1 }
        ? "greeting.new_year"
        : $"greeting.{(Global.Player is { LastObtainedDailyBonusID: > 0 } ? Calendar.Today % Count : 0)}";

    /// So many days are remembered.
    const int Days = 6;

    /// What the player is near to: on no two days the same, and in a week as many as there are.
    public static GoalAhead? TakeGoal()
    {
        if (Global.Notes!.toldGoalDay != Calendar.Today)
            Global.ChangeNotes(static notes =>
            {
                notes.goalsToldBefore = [.. notes.goalsToldBefore.Append(notes.toldGoal).TakeLast(Days)];
                notes.toldGoalDay = Calendar.Today;
            });
        var goal = GoalAhead.FindNearest(Global.Player!, Global.Notes.goalsToldBefore);
        Global.ChangeNotes(notes => notes.toldGoal = goal?.ToldID ?? "");
        return goal;
    }

    /// Each attraction of the fair is named on one day, to those who have been here before and may reach it today.
    public static ContentsOpenData? TakeAttraction()
    {
        if (Global.Player is not { LastObtainedDailyBonusID: > 0 } player) return null;
        if (player.FindNextAttraction() is not { } next || next.openLevel - player.Level > Near) return null;
        if (FairEvents.IsResting(player.Record, next.contentsOpenType)) return null;
        if (Global.Notes!.toldAttraction == next.ID && Global.Notes.toldAttractionDay != Calendar.Today) return null;
        Global.ChangeNotes(notes => (notes.toldAttraction, notes.toldAttractionDay) = (next.ID, Calendar.Today));
        return next;
    }
}
