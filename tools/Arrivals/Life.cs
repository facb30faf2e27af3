using System.Text;
using Engine;
using Fernwick;

namespace Arrivals;

/// How somebody plays. `Levels`: what each visit of a day has; `GoesOn`: whether the player taps "Next" after the level of this number.
sealed record Kind(string Name, int[] Levels, Func<int, bool> GoesOn, int LevelsPerLoss);

/// The days of one player at the fair.
sealed class Life(Kind kind, int firstLevel)
{
    public static readonly Kind[] Kinds =
    [
        new("short", [4], static _ => false, 7),
        new("half", [4, 6], static level => level % 2 == 0, 6),
        new("next", [14], static _ => true, 9),
    ];

    static readonly DateTime firstDay = new(2027, 4, 5, 8, 0, 0);

    readonly string folder = Directory.CreateTempSubdirectory("life").FullName;
    readonly MovedClock clock = new(firstDay);
    readonly Notes notes = new();
    int levels;

    public static bool IsKind(string name) => Array.Exists(Kinds, kind => kind.Name == name);

    public string Text => notes.ToString();
    public string Summary => notes.Summary;

    public void PlayDay(int day)
    {
        for (var visit = 0; visit < kind.Levels.Length; visit++)
        {
            clock.Now = firstDay.AddDays(day).AddHours(visit * 10);
            using var store = new KeyValueStore(folder);
            using var visitor = new Guest(store, clock, notes, (ulong)(day * 10 + visit + 1));
            notes.Begin($"{day + 1,2} {(visit == 0 ? "day" : "evening")}", firstLevel + levels - levels / kind.LevelsPerLoss);
            visitor.Enter();
            if (day == 0 && visit == 0) visitor.GoTo(firstLevel);
            visitor.LookAround();
            for (var i = 0; i < kind.Levels[visit]; i++)
            {
                clock.Now = clock.Now.AddMinutes(3);
                levels++;
                var isLost = levels % kind.LevelsPerLoss == 0;
                var goesOn = !isLost && kind.GoesOn(levels);
                visitor.EndLevel(isLost);
                goesOn &= visitor.HasNext;
                var way = isLost ? "loss" : goesOn ? "next" : "home";
                notes.Begin($"{day + 1,2} {(visitor.IsInArena ? "arena " : "")}{way}", HeadlessVisit.Player.Level);
                visitor.ComeBack(goesOn);
            }
            notes.End();
        }
    }
}

/// What showed itself at each arrival, in its order.
sealed class Notes
{
    readonly StringBuilder text = new();
    readonly List<string> shown = [];
    readonly Dictionary<string, int> counts = [];
    string begin = "";
    int arrivals, quiet, most, windows;

    public void Begin(string reason, int level)
    {
        End();
        begin = $"{reason,-10} {level,3}";
    }

    public void Add(string what)
    {
        shown.Add(what);
        counts[what.Split(' ', '(')[0]] = counts.GetValueOrDefault(what.Split(' ', '(')[0]) + 1;
    }

    public void End()
    {
        if (begin == "") return;
        text.AppendLine($"{begin}  {string.Join("  ", shown)}".TrimEnd());
        var popups = shown.Count(static what => char.IsLetter(what[0]) && what != "PrePlay");
        arrivals++;
        if (popups == 0) quiet++;
        windows += popups;
        most = Math.Max(most, popups);
        shown.Clear();
        begin = "";
    }

    public string Summary => $"{arrivals} arrivals, {quiet} without a window, {windows} windows, {most} at most";

    public override string ToString()
    {
        var lines = counts.OrderByDescending(static each => each.Value).Select(static each => $"{each.Value,5} {each.Key}");
        return $"{text}\n{Summary}\n{string.Join('\n', lines)}\n";
    }
}
