using System.Text;
using Engine;
using Fernwick;

namespace Arrivals;

/// <summary>A kind of player. `Levels`: number of levels in each visit of a day. `GoesOn`: returns true if the player taps "Next" after the level of
/// this number. `LevelsPerLoss`: one of this many levels is lost.</summary>
sealed record Kind(string Name, int[] Levels, Func<int, bool> GoesOn, int LevelsPerLoss);

/// <summary>Plays the days of one player at the fair.</summary>
sealed class Life(Kind kind, int firstLevel)
{
    public static readonly Kind[] Kinds =
    [
        new("short", [4], static _ => false, 7),
        new("half", [4, 6], static level => level % 2 == 0, 6),
        new("next", [14], static _ => true, 9),
    ];

    static readonly DateTime _firstDay = new(2027, 4, 5, 8, 0, 0);

    readonly string _folder = Directory.CreateTempSubdirectory("life").FullName;
    readonly MovedClock _clock = new(_firstDay);
    readonly Notes _notes = new();
    int _levels, _level = firstLevel;

    public static bool IsKind(string name) => Array.Exists(Kinds, kind => kind.Name == name);

    public string Text => _notes.ToString();
    public string Summary => _notes.Summary;

    public void PlayDay(int day)
    {
        for (var visit = 0; visit < kind.Levels.Length; visit++)
        {
            _clock.Now = _firstDay.AddDays(day).AddHours(visit * 10);
            using var store = new KeyValueStore(_folder);
            using var visitor = new Guest(store, _clock, _notes, (ulong)(day * 10 + visit + 1));
            _notes.Begin($"{day + 1,2} {(visit == 0 ? "day" : "evening")}", _level);
            visitor.Enter();
            if (day == 0 && visit == 0) visitor.GoTo(_level);
            visitor.LookAround();
            for (var i = 0; i < kind.Levels[visit]; i++)
            {
                visitor.LeaveArenaIfOver();
                if (!visitor.HasNext) break;
                _clock.Now = _clock.Now.AddMinutes(3);
                _levels++;
                var isLost = _levels % kind.LevelsPerLoss == 0;
                var goesOn = !isLost && kind.GoesOn(_levels);
                visitor.EndLevel(isLost);
                _level = HeadlessVisit.Player.Level;
                goesOn &= visitor.HasNext;
                var way = isLost ? "loss" : goesOn ? "next" : "home";
                _notes.Begin($"{day + 1,2} {(visitor.IsInArena ? "arena " : "")}{way}", _level);
                visitor.ComeBack(goesOn);
            }
            _notes.End();
        }
    }
}

/// <summary>Lists the popups, bubbles and rewards of each arrival at the fair, in order.</summary>
sealed class Notes
{
    readonly StringBuilder _text = new();
    readonly List<string> _shown = [];
    readonly Dictionary<string, int> _counts = [];
    string _head = "";
    int _arrivalCount, _quietArrivals, _mostWindows, _windowCount;

    public void Begin(string reason, int level)
    {
        End();
        _head = $"{reason,-10} {level,3}";
    }

    public void Add(string what)
    {
        _shown.Add(what);
        _counts[what.Split(' ', '(')[0]] = _counts.GetValueOrDefault(what.Split(' ', '(')[0]) + 1;
    }

    public void End()
    {
        if (_head == "") return;
        _text.AppendLine($"{_head}  {string.Join("  ", _shown)}".TrimEnd());
        var popups = _shown.Count(static what => char.IsLetter(what[0]) && what != "PrePlay");
        _arrivalCount++;
        if (popups == 0) _quietArrivals++;
        _windowCount += popups;
        _mostWindows = Math.Max(_mostWindows, popups);
        _shown.Clear();
        _head = "";
    }

    public string Summary => $"{_arrivalCount} arrivals, {_quietArrivals} without a window, {_windowCount} windows, {_mostWindows} at most";

    public override string ToString()
    {
        var lines = _counts.OrderByDescending(static each => each.Value).Select(static each => $"{each.Value,5} {each.Key}");
        return $"{_text}\n{Summary}\n{string.Join('\n', lines)}\n";
    }
}
