using Balance;
using Engine;
using Fernwick;

// How hard levels are, measured by players of different skill.
const string Usage = """
    Balance [LEVEL...] [options]
      LEVEL                   a number, FROM-TO, or a text file; all levels if left out
      --games 200             so many seeded games for each level and player
      --players greedy,random who plays: random, beginner, greedy, thinking
      --fit                   gives each level as many moves as its place in the curve asks for
      --fair 60               instead: so many days at the fair, with all that it gives and takes, for docs/economy.md
      --visitors 12           so many of each kind
      --week 30               instead: plays the levels, the merge board and a week of the fair from level 30 on, and tells what broke, what was too hard
                              and what nobody touched, in artifacts/week/report.md; after an interruption it goes on where it was
      --write                 keeps table and curve in docs/difficulty.md
    Beside the games won, it tells how many tries careless players need, and who of them needs more than twelve; then of the careful player: how many
    losses five more moves would have won, how many moves brought nothing nearer, and which part of a won game the last fifth of the goals takes.
    Ends with 1 when a level lies outside its band.
    """;
const string Person = "greedy", Luck = "random";

var (fairDays, visitors, weekLevel) = (0, 12, 0);
foreach (var category in (ReadOnlySpan<string>)["Level", "System", "Protocol", "Record", "Save", "Start", "Shop", "Ad"]) Log.Silence(category);
var (files, games, players, fits, writes) = (new List<string>(), 200, new[] { Person, Luck }, false, false);
for (var i = 0; i < args.Length; i++)
{
    switch (args[i])
    {
        case "--games" when int.TryParse(args.ElementAtOrDefault(++i), out games) && games > 0: break;
        case "--players" when i + 1 < args.Length: players = [Person, .. args[++i].Split(',').Where(static name => name != Person)]; break;
        case "--fair" when int.TryParse(args.ElementAtOrDefault(++i), out fairDays) && fairDays > 0: break;
        case "--week" when int.TryParse(args.ElementAtOrDefault(++i), out weekLevel) && weekLevel > 0: break;
        case "--visitors" when int.TryParse(args.ElementAtOrDefault(++i), out visitors) && visitors > 0: break;
        case "--fit": fits = true; break;
        case "--write": writes = true; break;
        case var level when FilesOf(level) is { Count: > 0 } found: files.AddRange(found); break;
        default:
            Console.Error.WriteLine(Usage);
            return 2;
    }
}
if (players.Except(HeadlessGame.Players.Select(static player => player.Name)).Any())
{
    Console.Error.WriteLine(Usage);
    return 2;
}
if (fairDays > 0)
{
    FairReport.Print(fairDays, visitors);
    return 0;
}
if (files.Count == 0) files = FilesOf("1-9999");

if (weekLevel > 0) return Week.Play(files, weekLevel);

// Reports ask the game's tables.
using var tables = new World(0);
GameApp.Prepare(tables);
DataManager.Init();

var reports = new List<LevelReport>();
Console.WriteLine($"{"level",5} {"moves",5} {string.Join("", players.Select(static name => $"{name,9}"))}  {"tries",5} {"> " + Tries.Many,5} {"near",5} {"waste",5} {"last",5}  spare moves of the best tenth, the middle, the worst tenth");
foreach (var file in files)
{
    if (LevelReport.Read(file) is not { } report) return 1;
    foreach (var player in players) report.Measure(player, games);
    if (fits && report.Number > 0) report.FitMoves(Person);
    report.MeasureTries(games);
    tables.Enter();
    reports.Add(report);
    var (play, tries) = (report.Plays[Person], report.Tries!);
    Console.WriteLine($"{report.Name,5} {report.Moves,5} {string.Join("", players.Select(name => $"{report.Won(name),9:P0}"))}  {tries.Average,5:F1} {tries.Stuck,5:P0} {play.NearMisses(report.Moves),5:P0} {play.Wasted(report.Moves),5:P0} {play.LastFifth(report.Moves),5:P0}  {Spare(report, 0.1)} {Spare(report, 0.5)} {Spare(report, 0.9)}  {report.Verdict(Person, Luck)}");
}
if (writes) DifficultyPage.Write(reports, Person, Luck, games);
return reports.Exists(static report => report.Verdict(Person, Luck) != "") ? 1 : 0;

static string Spare(LevelReport report, double part)
{
    var moves = report.Plays[Person].MovesFor(part);
    return moves == int.MaxValue ? "  -" : $"{report.Moves - moves,3}";
}

static List<string> FilesOf(string level)
{
    if (File.Exists(level)) return [level];
    var ends = level.Split('-');
    if (!int.TryParse(ends[0], out var first) || !int.TryParse(ends[^1], out var last)) return [];
    return [.. Enumerable.Range(first, Math.Min(last, 9999) - first + 1).Select(static number => Content.FileOf($"Levels/1/{number}.txt"))
        .TakeWhile(File.Exists)];
}
