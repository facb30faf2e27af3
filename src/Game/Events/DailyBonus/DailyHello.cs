namespace Fernwick;

/// The host's first words of a day.
public static class DailyHello
{
    /// They take turns.
    const int PlainOnes = 5;

    /// Days without the player that are worth a word.
    internal const int LongAway = 3;

    /// For who is back on the same day, or hears a story.
    public static string HourTextID => FeastTextID ?? $"greeting.{HourOf(GameTimeManager.Now)}";

    /// A feast is greeted on its day, whatever else there is.
    static string? FeastTextID => FindFeast(GameTimeManager.Now);

    /// By its greeting.
    internal static string? FindFeast(DateTime day) => day switch
    {
        { Month: 12, Day: 31 } => "greeting.new_year_eve",
        { Month: 1, Day: 1 } => "greeting.new_year",
        _ => null,
    };

    static string HourOf(DateTime time) => time.Hour switch { >= 5 and < 12 => "morning", >= 12 and < 18 => "afternoon", _ => "evening" };

    const int FirstHourOfFireworks = 18;

    /// From New Year's Eve until the next night, by the player's clock.
    public static bool HasFireworks(DateTime now) => now is { Month: 12, Day: 31, Hour: >= FirstHourOfFireworks } or { Month: 1, Day: 1 };

    /// A quarter of an hour, in which they fill the sky.
    public static bool IsNewYearMidnight(DateTime now) =>
        now is { Month: 12, Day: 31, Hour: 23, Minute: >= 55 } or { Month: 1, Day: 1, Hour: 0, Minute: < 10 };

    /// What the host tells below his hello, if there is anything: that there will be fireworks, and then how to join in.
    public static string? FindStory() =>
        GameTimeManager.Now is { Month: 12, Day: 31 } now ? HasFireworks(now) ? "greeting.touch_sky" : "greeting.fireworks" : null;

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

    internal static bool LeavesRoomFor(GoalAhead goal, string hello) =>
        goal.State.IsResult || !company.TryGetValue(hello, out var subjects) || subjects.Contains(goal.Subject);

    /// The hello of today leaves room for anything else.
    public static bool IsPlain => !company.ContainsKey(Find(isBack: false));

    internal static string Find(bool isBack) => isBack || Global.Notes!.helloDay != Calendar.Today ? HourTextID : Global.Notes.hello;

    /// The first words of the day: how long the player was away, or what the day before has brought, unless there is something that has to be
    /// said today. No two days running begin alike.
    public static string Take()
    {
        if (Global.Notes!.helloDay != Calendar.Today) Global.ChangeNotes(Choose);
        return StringDataManager.I.GetString(Global.Notes.hello, Global.Notes.helloNumber);
    }

    static void Choose(PlayerNotes notes)
    {
        var player = Global.Player!;
        List<int> done = [.. feats.Select(feat => feat.Count(player))];
        var daysAway = Calendar.Today - Math.Max(notes.helloDay, Calendar.LocalDayOf(GameTimeManager.At(player.LastObtainedDailyBonusTicks)));
        var told = (TextID: PlainTextID, Number: 0);
        if (notes.helloDay > 0 && FeastTextID is null
            && !GoalAhead.FindAll(player).Any(static goal => goal.ComesFirst && DailyGreeting.IsFresh(goal)))
        {
            if (daysAway >= LongAway) told = ("greeting.away", daysAway);
            else if (notes.helloDay == Calendar.Today - 1 && notes.doneBeforeHello.Count == feats.Length)
                told = feats.Select((feat, i) => (feat.TextID, Number: done[i] - notes.doneBeforeHello[i], feat.Least))
                    .Where(feat => feat.Number >= feat.Least && feat.TextID != notes.hello)
                    .Select(static feat => (feat.TextID, feat.Number)).FirstOrDefault(told);
        }
        (notes.hello, notes.helloNumber, notes.helloDay, notes.doneBeforeHello) = (told.TextID, told.Number, Calendar.Today, done);
    }

    static string PlainTextID => FeastTextID ?? $"greeting.{(Global.Player is { LastObtainedDailyBonusID: > 0 } ? Calendar.Today % PlainOnes : 0)}";
}
