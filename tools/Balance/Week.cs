using Engine;
using Fernwick;

namespace Balance;

/// <summary>Plays levels, the merge board, and a week at the fair unattended, one step after another.</summary>
sealed class Week
{
    const int Days = 7, LevelsADay = 4, Players = 40, IslandDays = 40, MinutesADay = 30;

    /// <summary>Opening level that the tables give to contents which the game does not have yet.</summary>
    const int Never = 1_000_000;

    readonly string _folder = Path.Combine(Path.GetDirectoryName(Content.Folder)!, "artifacts/week");
    readonly WeekNotes _notes;
    string _place = "";

    string NotesFile => Path.Combine(_folder, "notes.json");

    Week(int startLevel)
    {
        Directory.CreateDirectory(_folder);
        _notes = WeekNotes.Read(NotesFile, startLevel);
    }

    /// <summary>Plays the week, and returns the exit code: 1 if there was an error.</summary>
    public static int Play(List<string> levels, int startLevel)
    {
        var week = new Week(startLevel);
        Log.Written += week.Hear;
        week.PlayLevels(levels);
        if (!week._notes.isMergeBoardPlayed) week.Do("the merge board", week.PlayMergeBoard);
        while (week._notes.days < Days) week.Do($"day {week._notes.days + 1}", week.PlayDay);
        Log.Written -= week.Hear;

        var report = Path.Combine(week._folder, "report.md");
        File.WriteAllText(report, WeekReport.Describe(week._notes));
        File.Delete(week.NotesFile);
        Console.WriteLine(report);
        return week._notes.errors.Count > 0 ? 1 : 0;
    }

    void Hear(LogEntry entry)
    {
        if (entry.Level < LogLevel.Error) return;
        lock (_notes) _notes.AddError(_place, entry.Exception is { } e ? $"{entry.Message} {e.GetType().Name}: {e.Message}" : entry.Message);
    }

    /// <summary>Runs a step. An exception goes into the report, and the next step begins.</summary>
    void Do(string name, Action step)
    {
        _place = name;
        Console.WriteLine(name);
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Error("Week", $"{name} came to no end.", e);
        }
        _notes.Write(NotesFile);
    }

    void PlayLevels(List<string> files)
    {
        using var tables = new World(0);
        GameApp.Prepare(tables);
        DataManager.Init();
        foreach (var file in files)
        {
            var name = Path.GetFileNameWithoutExtension(file);
            if (_notes.levels.Exists(level => level.name == name)) continue;
            Do($"level {name}", () =>
            {
                if (LevelReport.Read(file) is not { } level) throw new FormatException($"{name} is no level.");
                var tries = level.CountTries(HeadlessGame.LargestGroupPlayer, Players);
                _notes.levels.Add(new() { name = name, tries = (float)tries.Average, stuck = (float)tries.Stuck });
            });
        }
    }

    void PlayMergeBoard()
    {
        _notes.isMergeBoardPlayed = true;
        using var journey = new FairJourney(1);
        for (var day = 0; day < IslandDays; day++) journey.PlayDay(day, MinutesADay);
        _notes.islandDays = journey.IslandDays.ConvertAll(static days => (float)days);
    }

    void PlayDay()
    {
        var day = _notes.days++;
        var player = Path.Combine(_folder, "player");
        if (day == 0 && Directory.Exists(player)) Directory.Delete(player, true);
        using var store = new KeyValueStore(player);
        var now = new DateTime(_notes.beginTicks).AddDays(day).AddHours(8 + day * 5 % 14);
        using var visit = new CuriousVisit(store, new MovedClock(now), (ulong)day + 1);
        visit.Opened += popup => Note(_notes.popups, $"{popup}");
        visit.Enter();
        if (day == 0) visit.GoTo(_notes.startLevel);
        visit.Explore(LevelsADay);
        foreach (var icon in visit.TouchedIcons) Note(_notes.signs, icon);
        _notes.closed = [.. FindClosed()];
    }

    static IEnumerable<string> FindClosed()
    {
        var level = Global.Player!.Level;
        foreach (var row in DataManager.I.GetDatas<ContentsOpenData>().OrderBy(static row => row.openLevel))
            if (row.openLevel > level && row.openLevel < Never) yield return $"{row.contentsOpenType}, from level {row.openLevel} on";
        var presents = DataManager.I.GetDatas<CustomRewardData>();
        if (presents.Min(static row => Version.Parse(row.version)) is { } first && first > Version.Parse(GameBuild.ApplicationVersion))
            yield return $"CustomReward, from version {first} on";
    }

    static void Note(List<string> names, string name)
    {
        if (!names.Contains(name)) names.Add(name);
    }
}
