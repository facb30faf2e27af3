namespace Fernwick;

/// <summary>Decides when the host greets the player, and which goal the greeting names.</summary>
public static class DailyGreeting
{
    /// <summary>Players who come back later than this on the same day are greeted again.</summary>
    public const int HoursAway = 4;

    /// <summary>`MostAboutOne`: greetings that may name the same goal while the player makes no progress with it.
    /// `RememberedStands`: named goals that are remembered for this.</summary>
    const int MostAboutOne = 2, RememberedStands = 40;

    /// <summary>Number of the last greetings whose goals are not named again:
    /// players who come in the morning and in the evening hear something new each time.</summary>
    const int GreetingsOfRest = 2;

    /// <summary>Days for which a goal is not named again while the player makes no progress with it.</summary>
    const int DaysOfRest = 4;

    /// <summary>Number of levels that a player usually wins in one visit.</summary>
    const int LevelsOfOneVisit = 3;

    /// <summary>True if the player was here today, but some hours ago.</summary>
    static bool IsBack => Global.Player is { LastLobbyUpdateTicks: > 0 } player && player.IsOpenContents(ContentsOpenType.DailyBonus)
        && !player.CanObtainDailyBonus(GameTimeManager.UtcNow)
        && player.LastLobbyUpdateTicks <= GameTimeManager.UtcNow.AddHours(-HoursAway).Ticks;

    /// <summary>True if the game is opened after some hours, or on another day. The fair then greets the player before a level goes on.</summary>
    public static bool WasAway(PlayerRecord record, DateTime now) => record.IsOpenContents(ContentsOpenType.DailyBonus)
        && GameTimeManager.At(record.lastSaveTicks) is var last
        && (Calendar.LocalDayOf(last) < Calendar.LocalDayOf(now) || last <= now.AddHours(-HoursAway));

    public static bool IsForReturn(Visit visit) => visit.Coming == Coming.Start && IsBack;

    /// <summary>Number of the last greetings whose goals are remembered.</summary>
    const int RememberedGoals = 6;

    /// <summary>Chooses the goal that the greeting names, and notes it. Goals of the last greetings aren't named again, unless they are pressing. Of
    /// equally urgent goals, the one that was named longest ago comes first. Players who come back on the same day first hear of results, then of
    /// what closes soon, and then of other news.</summary>
    public static GoalAhead? TakeGoal(bool isBack = false)
    {
        if (isBack || Global.Notes!.toldGoalDay != Calendar.Today) Global.ChangeNotes(BeginGreeting);
        var (player, notes) = (Global.Player!, Global.Notes!);
        var hello = DailyHello.Find(isBack);
        var lately = notes.goalsToldBefore.TakeLast(GreetingsOfRest).ToArray();
        var goals = Array.FindAll(GoalAhead.FindAll(player), MayCome);
        var meanwhile = isBack ? Array.FindAll(GoalAhead.FindMeanwhile(player), MayCome) : [];
        var goal = Array.Find(meanwhile, static goal => goal.Urgency == Urgency.Result)
            ?? (Array.Exists(goals, static goal => goal.ClosesSoon) ? null : meanwhile.FirstOrDefault())
            ?? GoalAhead.FindNearest(goals, notes.goalsToldBefore);
        Global.ChangeNotes(notes =>
        {
            (notes.toldGoal, notes.toldStand) = (goal?.ToldID ?? "", goal?.ProgressKey ?? "");
            if (goal is not null && !notes.subjectsOfDay.Contains(goal.Subject)) notes.subjectsOfDay.Add(goal.Subject);
        });
        return goal;

        bool MayCome(GoalAhead goal) => (goal.IsPressing || !lately.Contains(goal.ToldID)) && IsFresh(goal) && DailyHello.LeavesRoomFor(goal, hello);
    }

    /// <summary>Returns the host's words about the building that needs the least energy, for a player who is called to the island. Returns null if
    /// the host has named that building in the last days and the player has added nothing to it since.</summary>
    public static string? TakeBuilding()
    {
        var building = Array.Find(GoalAhead.FindAll(Global.Player!), static goal => goal.Progress is IslandProgress);
        if (building is null || !IsFresh(building)) return null;
        Global.ChangeNotes(notes => notes.toldStands = AddStand(notes.toldStands, building.ProgressKey, Calendar.Today));
        return building.Text;
    }

    static List<ToldStand> AddStand(List<ToldStand> before, string stand, int day) =>
        [.. before.Append(new() { stand = stand, day = day }).TakeLast(RememberedStands)];

    static void BeginGreeting(PlayerNotes notes)
    {
        notes.goalsToldBefore = [.. notes.goalsToldBefore.Append(notes.toldGoal).TakeLast(RememberedGoals)];
        notes.toldStands = AddStand(notes.toldStands, notes.toldStand, notes.toldGoalDay);
        if (notes.toldGoalDay != Calendar.Today) notes.subjectsOfDay = [];
        notes.toldGoalDay = Calendar.Today;
    }

    /// <summary>False if the goal was named too often or too recently.</summary>
    internal static bool IsFresh(GoalAhead goal)
    {
        if (goal.Urgency == Urgency.Result) return true;
        var told = Global.Notes!.toldStands.FindAll(told => told.stand == goal.ProgressKey);
        return told.Count < MostAboutOne && (goal.IsPressing || !told.Exists(static told => told.day > Calendar.Today - DaysOfRest))
            && !(goal.IsNews && goal.State.Words == Global.Notes.toldOfNight);
    }

    /// <summary>Subjects of today's greetings.</summary>
    public static IReadOnlyList<string> SubjectsOfToday => Global.Notes!.toldGoalDay == Calendar.Today ? Global.Notes.subjectsOfDay : [];

    /// <summary>Returns an attraction that the player may unlock today, or null.
    /// Each one is named on one day only, and none on a player's first day.</summary>
    public static ContentsOpenData? TakeAttraction()
    {
        if (Global.Player is not { LastObtainedDailyBonusID: > 0 } player) return null;
        if (player.FindNextAttraction() is not { } next || next.openLevel - player.Level > LevelsOfOneVisit) return null;
        if (FairEvents.IsResting(player.Record, next.contentsOpenType)) return null;
        if (Global.Notes!.toldAttraction == next.ID && Global.Notes.toldAttractionDay != Calendar.Today) return null;
        Global.ChangeNotes(notes => (notes.toldAttraction, notes.toldAttractionDay) = (next.ID, Calendar.Today));
        return next;
    }
}
