namespace Fernwick;

/// <summary>The host's first words of a day.</summary>
public static class DailyHello
{
    /// <summary>Number of greetings without a special reason. They take turns.</summary>
    const int PlainOnes = 5;

    /// <summary>Days without a visit after which the greeting mentions the absence.</summary>
    internal const int LongAway = 3;

    /// <summary>Greeting for this time of day, or for a holiday. Used if the player comes back on the same day, or if the host also tells a story
    /// (`FindStory`).</summary>
    public static string HourTextID => FeastTextID ?? $"greeting.{HourOf(GameTimeManager.Now)}";

    /// <summary>Greeting for a holiday. It comes before all others.</summary>
    static string? FeastTextID => FindFeast(GameTimeManager.Now);

    /// <summary>Returns the ID of the greeting for a holiday, or null.</summary>
    internal static string? FindFeast(DateTime day) => day switch
    {
        { Month: 12, Day: 31 } => "greeting.new_year_eve",
        { Month: 1, Day: 1 } => "greeting.new_year",
        _ => null,
    };

    static string HourOf(DateTime time) => time.Hour switch { >= 5 and < 12 => "morning", >= 12 and < 18 => "afternoon", _ => "evening" };

    const int FirstHourOfFireworks = 18;

    /// <summary>True from the evening of New Year's Eve until the end of New Year's Day, in local time.</summary>
    public static bool HasFireworks(DateTime now) => now is { Month: 12, Day: 31, Hour: >= FirstHourOfFireworks } or { Month: 1, Day: 1 };

    /// <summary>True for a quarter of an hour around midnight, in which fireworks fill the sky.</summary>
    public static bool IsNewYearMidnight(DateTime now) =>
        now is { Month: 12, Day: 31, Hour: 23, Minute: >= 55 } or { Month: 1, Day: 1, Hour: 0, Minute: < 10 };

    /// <summary>Returns the text below the greeting on New Year's Eve, or null.
    /// First it announces the fireworks, later it tells the player to touch the sky.</summary>
    public static string? FindStory() =>
        GameTimeManager.Now is { Month: 12, Day: 31 } now ? HasFireworks(now) ? "greeting.touch_sky" : "greeting.fireworks" : null;

    /// <summary>Things that a player can do on a day, the rarest first, with the least number that is worth a greeting.</summary>
    static readonly (string TextID, int Least, Func<PlayerView, int> Count)[] _feats =
    [
        ("greeting.train", 1, static player => player.Contests.grandCarnivalClearCount),
        ("greeting.bingo", 1, static player => player.Contests.bingoClearCount),
        ("greeting.levels", 5, static player => player.Level),
        ("greeting.arena", 5, static player => player.Contests.totalAllStarArenaPlayCount),
    ];

    /// <summary>Greetings that say something special, and the subjects of goals that they can be combined with.
    /// All other greetings go with any goal.</summary>
    static readonly Dictionary<string, string[]> _compatibleSubjects = new()
    {
        ["greeting.away"] = ["letter"], ["greeting.levels"] = ["chest", "picture"], ["greeting.bingo"] = [], ["greeting.train"] = [],
        ["greeting.arena"] = [], ["greeting.new_year"] = [], ["greeting.new_year_eve"] = [],
    };

    internal static bool LeavesRoomFor(GoalAhead goal, string hello) =>
        goal.Urgency == Urgency.Result || !_compatibleSubjects.TryGetValue(hello, out var subjects) || subjects.Contains(goal.Subject);

    /// <summary>True if today's greeting can be combined with any goal.</summary>
    public static bool IsPlain => !_compatibleSubjects.ContainsKey(Find(isBack: false));

    internal static string Find(bool isBack) => isBack || Global.Notes!.helloDay != Calendar.Today ? HourTextID : Global.Notes.hello;

    /// <summary>Returns the first words of the day, which differ from those of the day before. They are about a holiday, a long absence, or what the
    /// player did the day before. If an urgent goal comes first (`GoalAhead.ComesFirst`), only a holiday is mentioned.</summary>
    public static string Take()
    {
        if (Global.Notes!.helloDay != Calendar.Today) Global.ChangeNotes(Choose);
        return StringDataManager.I.GetString(Global.Notes.hello, Global.Notes.helloNumber);
    }

    static void Choose(PlayerNotes notes)
    {
        var player = Global.Player!;
        List<int> done = [.. _feats.Select(feat => feat.Count(player))];
        var daysAway = Calendar.Today - Math.Max(notes.helloDay, Calendar.LocalDayOf(GameTimeManager.At(player.LastObtainedDailyBonusTicks)));
        var told = (TextID: PlainTextID, Number: 0);
        if (notes.helloDay > 0 && FeastTextID is null
            && !GoalAhead.FindAll(player).Any(static goal => goal.ComesFirst && DailyGreeting.IsFresh(goal)))
        {
            if (daysAway >= LongAway) told = ("greeting.away", daysAway);
            else if (notes.helloDay == Calendar.Today - 1 && notes.doneBeforeHello.Count == _feats.Length)
                told = _feats.Select((feat, i) => (feat.TextID, Number: done[i] - notes.doneBeforeHello[i], feat.Least))
                    .Where(feat => feat.Number >= feat.Least && feat.TextID != notes.hello)
                    .Select(static feat => (feat.TextID, feat.Number)).FirstOrDefault(told);
        }
        (notes.hello, notes.helloNumber, notes.helloDay, notes.doneBeforeHello) = (told.TextID, told.Number, Calendar.Today, done);
    }

    static string PlainTextID => FeastTextID ?? $"greeting.{(Global.Player is { LastObtainedDailyBonusID: > 0 } ? Calendar.Today % PlainOnes : 0)}";
}
