namespace Fernwick;

/// How the host greets today: with other words than yesterday. Whoever has never been given anything has not been away, either.
public static class DailyGreeting
{
    const int Count = 5;

    /// Who comes back later than that on the same day is greeted again.
    public const int HoursAway = 4;

    /// Greetings about the same thing, as long as the player does nothing for it, and those that are remembered for that.
    const int MostAboutOne = 2, Stands = 40;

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

    public static string HourTextID => $"greeting.{HourOf(GameTimeManager.Now)}";

    internal static string HourOf(DateTime time) => time.Hour switch { >= 5 and < 12 => "morning", >= 12 and < 18 => "afternoon", _ => "evening" };

    /// Why the moon shines over the fair, for who comes back by day for the first time.
    public static bool TakeWhyEvening()
    {
        if (Global.Notes!.knowsEvening || Global.Player is not { LastObtainedDailyBonusID: > 0 } || IsNewYear
            || HourOf(GameTimeManager.Now) == "evening") return false;
        Global.ChangeNotes(static notes => notes.knowsEvening = true);
        return true;
    }

    static bool IsNewYear => GameTimeManager.Now is { Month: 1, Day: 1 };

    /// Days without the player that are worth a word.
    const int LongAway = 3;

    /// What can be counted of a day, the rarest first, and how much of it is worth a word.
    static readonly (string TextID, int Least, Func<PlayerView, int> Count)[] feats =
    [
        ("greeting.train", 1, static player => player.Contests.grandCarnivalClearCount),
        ("greeting.bingo", 1, static player => player.Contests.bingoClearCount),
        ("greeting.levels", 5, static player => player.Level),
        ("greeting.arena", 5, static player => player.Contests.totalAllStarArenaPlayCount),
    ];

    /// The first words of the day: how long the player was away, or what the day before has brought. No two days running begin alike.
    public static string TakeHello()
    {
        if (Global.Notes!.helloDay != Calendar.Today) Global.ChangeNotes(ChooseHello);
        return StringDataManager.I.GetString(Global.Notes.hello, Global.Notes.helloNumber);
    }

    static void ChooseHello(PlayerNotes notes)
    {
        var player = Global.Player!;
        List<int> done = [.. feats.Select(feat => feat.Count(player))];
        var daysAway = Calendar.Today - Math.Max(notes.helloDay, Calendar.LocalDayOf(GameTimeManager.At(player.LastObtainedDailyBonusTicks)));
        var told = (TextID: PlainHello, Number: 0);
        if (notes.helloDay > 0 && !IsNewYear)
        {
            if (daysAway >= LongAway) told = ("greeting.away", daysAway);
            else if (notes.helloDay == Calendar.Today - 1 && notes.doneBeforeHello.Count == feats.Length)
                told = feats.Select((feat, i) => (feat.TextID, Number: done[i] - notes.doneBeforeHello[i], feat.Least))
                    .Where(feat => feat.Number >= feat.Least && feat.TextID != notes.hello)
                    .Select(static feat => (feat.TextID, feat.Number)).FirstOrDefault(told);
        }
        (notes.hello, notes.helloNumber, notes.helloDay, notes.doneBeforeHello) = (told.TextID, told.Number, Calendar.Today, done);
    }

    static string PlainHello => IsNewYear
        ? "greeting.new_year"
        : $"greeting.{(Global.Player is { LastObtainedDailyBonusID: > 0 } ? Calendar.Today % Count : 0)}";

    /// So many days are remembered.
    const int Days = 6;

    /// What the player is near to: on no two days the same, and in a week as many as there are. Who is back on the same day hears first what has
    /// happened meanwhile.
    public static GoalAhead? TakeGoal(bool isBack = false)
    {
        if (isBack || Global.Notes!.toldGoalDay != Calendar.Today) Global.ChangeNotes(BeginGreeting);
        var (player, notes) = (Global.Player!, Global.Notes!);
        var goal = isBack ? Array.Find(GoalAhead.FindMeanwhile(player), IsFresh) : null;
        goal ??= GoalAhead.FindNearest(GoalAhead.FindAll(player).Where(IsFresh), notes.goalsToldBefore);
        Global.ChangeNotes(notes =>
        {
            (notes.toldGoal, notes.toldStand) = (goal?.ToldID ?? "", goal?.Stand ?? "");
            if (goal is not null && !notes.subjectsOfDay.Contains(goal.Subject)) notes.subjectsOfDay.Add(goal.Subject);
        });
        return goal;
    }

    static void BeginGreeting(PlayerNotes notes)
    {
        notes.goalsToldBefore = [.. notes.goalsToldBefore.Append(notes.toldGoal).TakeLast(Days)];
        notes.standsToldBefore = [.. notes.standsToldBefore.Append(notes.toldStand).TakeLast(Stands)];
        if (notes.toldGoalDay != Calendar.Today) notes.subjectsOfDay = [];
        notes.toldGoalDay = Calendar.Today;
    }

    static bool IsFresh(GoalAhead goal) => Global.Notes!.standsToldBefore.Count(stand => stand == goal.Stand) < MostAboutOne
        && !(goal.IsNews && goal.State.Words == Global.Notes.toldOfNight);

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
