namespace Fernwick;

/// When the host greets, and what he names below his hello: with other words than yesterday.
public static class DailyGreeting
{
    /// Who comes back later than that on the same day is greeted again.
    public const int HoursAway = 4;

    /// Greetings about the same thing, as long as the player does nothing for it, and those that are remembered for that.
    const int MostAboutOne = 2, Stands = 40;

    /// Who comes in the morning and in the evening hears something else each time, and on the next evening, too.
    const int GreetingsOfRest = 2;

    /// For so many days nobody hears again of what hasn't come nearer.
    const int DaysOfRest = 4;

    /// Levels that many play in one go.
    const int Near = 3;

    /// The player was here today, and some hours ago.
    static bool IsBack => Global.Player is { LastLobbyUpdateTicks: > 0 } player && player.IsOpenContents(ContentsOpenType.DailyBonus)
        && !player.CanObtainDailyBonus(GameTimeManager.UtcNow)
        && player.LastLobbyUpdateTicks <= GameTimeManager.UtcNow.AddHours(-HoursAway).Ticks;

    /// The game is opened again after some hours, or on another day: the fair greets before anything goes on.
    public static bool WasAway(PlayerRecord record, DateTime now) => record.IsOpenContents(ContentsOpenType.DailyBonus)
        && GameTimeManager.At(record.lastSaveTicks) is var last
        && (Calendar.LocalDayOf(last) < Calendar.LocalDayOf(now) || last <= now.AddHours(-HoursAway));

    public static bool IsForReturn(Arrival arrival) => !arrival.IsReturn && !arrival.GoesOn && IsBack;

    /// So many days are remembered.
    const int Days = 6;

    /// What the player is near to: another thing than the last two times, and in a week as many as there are. Who is back on the same day hears first
    /// what closes soon, and then what has happened meanwhile.
    public static GoalAhead? TakeGoal(bool isBack = false)
    {
        if (isBack || Global.Notes!.toldGoalDay != Calendar.Today) Global.ChangeNotes(BeginGreeting);
        var (player, notes) = (Global.Player!, Global.Notes!);
        var hello = DailyHello.Find(isBack);
        var lately = notes.goalsToldBefore.TakeLast(GreetingsOfRest).ToArray();
        var goals = Array.FindAll(GoalAhead.FindAll(player), MayCome);
        var meanwhile = isBack ? Array.FindAll(GoalAhead.FindMeanwhile(player), MayCome) : [];
        var goal = Array.Find(meanwhile, static goal => goal.State.IsResult)
            ?? (Array.Exists(goals, static goal => goal.ClosesSoon) ? null : meanwhile.FirstOrDefault())
            ?? GoalAhead.FindNearest(goals, notes.goalsToldBefore);
        Global.ChangeNotes(notes =>
        {
            (notes.toldGoal, notes.toldStand) = (goal?.ToldID ?? "", goal?.Stand ?? "");
            if (goal is not null && !notes.subjectsOfDay.Contains(goal.Subject)) notes.subjectsOfDay.Add(goal.Subject);
        });
        return goal;

        bool MayCome(GoalAhead goal) => (goal.IsPressing || !lately.Contains(goal.ToldID)) && IsFresh(goal) && DailyHello.LeavesRoomFor(goal, hello);
    }

    /// The building that lacks least, for who is called to the island. None that was named in the last days, if nothing was done for it.
    public static string? TakeBuilding()
    {
        var building = Array.Find(GoalAhead.FindAll(Global.Player!), static goal => goal.Progress is IslandProgress);
        if (building is null || !IsFresh(building)) return null;
        Global.ChangeNotes(notes => notes.toldStands = Remember(notes.toldStands, building.Stand, Calendar.Today));
        return building.Text;
    }

    static List<ToldStand> Remember(List<ToldStand> before, string stand, int day) =>
        [.. before.Append(new() { stand = stand, day = day }).TakeLast(Stands)];

    static void BeginGreeting(PlayerNotes notes)
    {
        notes.goalsToldBefore = [.. notes.goalsToldBefore.Append(notes.toldGoal).TakeLast(Days)];
        notes.toldStands = Remember(notes.toldStands, notes.toldStand, notes.toldGoalDay);
        if (notes.toldGoalDay != Calendar.Today) notes.subjectsOfDay = [];
        notes.toldGoalDay = Calendar.Today;
    }

    /// Not told too often or too lately.
    internal static bool IsFresh(GoalAhead goal)
    {
        if (goal.State.IsResult) return true;
        var told = Global.Notes!.toldStands.FindAll(told => told.stand == goal.Stand);
        return told.Count < MostAboutOne && (goal.State.IsUrgent || !told.Exists(static told => told.day > Calendar.Today - DaysOfRest))
            && !(goal.IsNews && goal.State.Words == Global.Notes.toldOfNight);
    }

    /// What the greetings of today were about.
    public static IReadOnlyList<string> SubjectsOfToday => Global.Notes!.toldGoalDay == Calendar.Today ? Global.Notes.subjectsOfDay : [];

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
