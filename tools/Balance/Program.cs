using Balance;
using Engine;
using Fernwick;

// Measures how hard levels are, with players of different skill.
const string Usage = """
    Balance [LEVEL...] [options]
      LEVEL                   a number, FROM-TO, or a text file; all levels if left out
      --games 200             number of games for each level
      --fit                   gives each level the moves that the curve demands at its place
      --write                 writes the results into docs/difficulty-measured.md
    Prints how many first tries are won by players who plan the next move, who think two moves ahead, who tap the largest group, and who tap anywhere.
    Then, for players who tap the largest group: their tries, and how many of them need more than twelve; and the tries of careless players.
    Then, for players who plan the next move: lost games that five more moves would have won, moves that brought nothing nearer, the part of a won
    game that the last fifth of the goals takes, and the moves left in the best tenth, in the middle and in the worst tenth of their games.
    Ends with 1 if the difficulty of a level is wrong.

    Other measurements:
      --fair 60               plays 60 days at the fair, and prints what players gain and spend, for docs/economy-measured.md
      --visitors 12           number of players of each kind for --fair
      --road 100              100 players of each kind play the levels one after another; earlier tries decide how hard the next one is. Prints the
                              first tries won, the tries, players who needed more than two, the moves left at a win (worst tenth, middle, best tenth),
                              and how many steps easier than designed the level began (harder if below 0)
      --full                  begins each try of --road with a power-up of each kind
      --week 30               plays the levels, the merge board and a week of the fair from level 30 on, and writes what broke, what was too hard and
                              what nobody touched into artifacts/week/report.md. Goes on where it was interrupted
    """;

var (fairDays, visitors, weekLevel, walkers) = (0, 12, 0, 0);
foreach (var category in (ReadOnlySpan<string>)["Level", "System", "Protocol", "Record", "Save", "Start", "Shop", "Ad"]) Log.Silence(category);
var (files, games, fits, writes, isFull) = (new List<string>(), 200, false, false, false);
for (var i = 0; i < args.Length; i++)
{
    switch (args[i])
    {
        case "--help":
            Console.WriteLine(Usage);
            return 0;
        case "--games" when int.TryParse(args.ElementAtOrDefault(++i), out games) && games > 0: break;
        case "--fair" when int.TryParse(args.ElementAtOrDefault(++i), out fairDays) && fairDays > 0: break;
        case "--week" when int.TryParse(args.ElementAtOrDefault(++i), out weekLevel) && weekLevel > 0: break;
        case "--road" when int.TryParse(args.ElementAtOrDefault(++i), out walkers) && walkers > 0: break;
        case "--visitors" when int.TryParse(args.ElementAtOrDefault(++i), out visitors) && visitors > 0: break;
        case "--full": isFull = true; break;
        case "--fit": fits = true; break;
        case "--write": writes = true; break;
        case var level when FilesOf(level) is { Count: > 0 } found: files.AddRange(found); break;
        default:
            Console.Error.WriteLine(Usage);
            return 2;
    }
}
if (fairDays > 0)
{
    FairReport.Print(fairDays, visitors);
    return 0;
}
if (files.Count == 0) files = FilesOf("1-9999");

if (weekLevel > 0) return Week.Play(files, weekLevel);

// Load the game's tables, which the reports need.
using var tables = new World(0);
GameApp.Prepare(tables);
DataManager.Init();

if (walkers > 0)
{
    Road.Print(files, walkers, isFull);
    return 0;
}

var reports = new List<LevelReport>();
Console.WriteLine($"level moves    won  ahead largest  luck  tries  > {Tries.Many} careless  near  idle  last  spare");
foreach (var file in files)
{
    if (LevelReport.Read(file) is not { } report) return 1;
    if (fits && report.Number > 0) report.FitMoves(games);
    report.Measure(games);
    reports.Add(report);
    var odds = report.Odds;
    Console.WriteLine($"{report.Name,5} {odds.Moves,5} {odds.Won,6:P0} {odds.WonAhead,6:P0} {odds.WonByLargest,7:P0} {odds.WonByLuck,5:P0} "
        + $"{odds.Tries,6:F1} {odds.Stuck,5:P0} {odds.CarelessTries,8:F1} {odds.Near,5:P0} {odds.Idle,5:P0} {odds.LastFifth,5:P0}  "
        + $"{Spare(report, 0.1)} {Spare(report, 0.5)} {Spare(report, 0.9)}  {report.Verdict()}");
}
if (writes) DifficultyPage.Write(reports.Where(static report => report.Number > 0).Select(static report => report.Odds));
return reports.Exists(static report => report.Verdict() != "") ? 1 : 0;

static string Spare(LevelReport report, double part)
{
    var moves = report.Person.MovesFor(part);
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
