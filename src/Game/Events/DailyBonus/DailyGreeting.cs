namespace Fernwick;

/// How the host greets today: with other words than yesterday. Whoever has never been given anything has not been away, either.
public static class DailyGreeting
{
    const int Count = 5;

    /// Who comes back later than that on the same day is greeted again.
    public const int HoursAway = 4;

    /// Greetings about the same thing, as long as the player does nothing for it, and those that are remembered for that.
    const int MostAboutOne = 2, Stands = 40;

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

    public static string HourTextID => FeastTextID ?? $"greeting.{HourOf(GameTimeManager.Now)}";

    /// A feast is greeted on its day, whatever else there is.
    static string? FeastTextID => GameTimeManager.Now switch
    {
        { Month: 12, Day: 31 } => "greeting.new_year_eve",
        { Month: 1, Day: 1 } => "greeting.new_year",
        _ => null,
    };

    internal static string HourOf(DateTime time) => time.Hour switch { >= 5 and < 12 => "morning", >= 12 and < 18 => "afternoon", _ => "evening" };

    /// What the host tells below his hello, if there is anything.
    public static string? TakeStory() => GameTimeManager.Now is { Month: 12, Day: 31 } ? "greeting.fireworks"
        : TakeWhyEvening() ? "greeting.always_evening" : null;

    /// Why the moon shines over the fair, for who comes back by day for the first time.
    public static bool TakeWhyEvening()
    {
        if (Global.Notes!.knowsEvening || Global.Player is not { LastObtainedDailyBonusID: > 0 } || FeastTextID is not null
            || HourOf(GameTimeManager.Now) == "evening") return false;
        Global.ChangeNotes(static notes => notes.knowsEvening = true);
        return true;
    }

    /// Days without the player that are worth a word.
    internal const int LongAway = 3;

    /// What can be counted of a day, the rarest first, and how much of it is worth a word.
    static readonly (string TextID, int Least, Func<PlayerView, int> Count)[] feats =
    [
        ("greeting.train", 1, static player => player.Contests.grandCarnivalClearCount),
        ("greeting.bingo", 1, static player => player.Contests.bingoClearCount),
        ("greeting.levels", 5, static player => player.Level),
        ("greeting.arena", 5, static player => player.Contests.totalAllStarArenaPlayCount),
    ];

    /// One thought is enough: what the host may name beside such words, by the name of its sign. Any other hello goes with all.
    static readonly Dictionary<string, string[]> company = new()
    {
        ["greeting.away"] = ["letter"], ["greeting.levels"] = ["chest", "picture"], ["greeting.bingo"] = [], ["greeting.train"] = [],
        ["greeting.arena"] = [], ["greeting.new_year"] = [], ["greeting.new_year_eve"] = [],
    };

    static bool Fits(GoalAhead goal, string hello) =>
        goal.State.IsResult || !company.TryGetValue(hello, out var subjects) || subjects.Contains(goal.Subject);

    /// The hello of today leaves room for anything else.
    public static bool IsPlain => !company.ContainsKey(FindHello(isBack: false));

    static string FindHello(bool isBack) => isBack || Global.Notes!.helloDay != Calendar.Today ? HourTextID : Global.Notes.hello;

    /// The first words of the day: how long the player was away, or what the day before has brought, unless there is something that has to be
    /// said today. No two days running begin alike.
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
        if (notes.helloDay > 0 && FeastTextID is null && !GoalAhead.FindAll(player).Any(static goal => goal.ComesFirst && IsFresh(goal)))
        {
            if (daysAway >= LongAway) told = ("greeting.away", daysAway);
            else if (notes.helloDay == Calendar.Today - 1 && notes.doneBeforeHello.Count == feats.Length)
                told = feats.Select((feat, i) => (feat.TextID, Number: done[i] - notes.doneBeforeHello[i], feat.Least))
                    .Where(feat => feat.Number >= feat.Least && feat.TextID != notes.hello)
                    .Select(static feat => (feat.TextID, feat.Number)).FirstOrDefault(told);
        }
        (notes.hello, notes.helloNumber, notes.helloDay, notes.doneBeforeHello) = (told.TextID, told.Number, Calendar.Today, done);
    }

    static string PlainHello => FeastTextID ?? $"greeting.{(Global.Player is { LastObtainedDailyBonusID: > 0 } ? Calendar.Today % Count : 0)}";

    /// So many days are remembered.
    const int Days = 6;

    /// What the player is near to: on no two days the same, and in a week as many as there are. Who is back on the same day hears first what has
    /// happened meanwhile.
    public static GoalAhead? TakeGoal(bool isBack = false)
    {
        if (isBack || Global.Notes!.toldGoalDay != Calendar.Today) Global.ChangeNotes(BeginGreeting);
        var (player, notes) = (Global.Player!, Global.Notes!);
        var hello = FindHello(isBack);
        var goal = isBack ? GoalAhead.FindMeanwhile(player).Where(MayCome).MaxBy(static goal => goal.State.IsResult) : null;
        goal ??= GoalAhead.FindNearest(GoalAhead.FindAll(player).Where(MayCome), notes.goalsToldBefore);
        Global.ChangeNotes(notes =>
        {
            (notes.toldGoal, notes.toldStand) = (goal?.ToldID ?? "", goal?.Stand ?? "");
            if (goal is not null && !notes.subjectsOfDay.Contains(goal.Subject)) notes.subjectsOfDay.Add(goal.Subject);
        });
        return goal;

        bool MayCome(GoalAhead goal) => IsFresh(goal) && Fits(goal, hello);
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

    static bool IsFresh(GoalAhead goal)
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
