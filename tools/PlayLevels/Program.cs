using Engine;
using Fernwick;

// PlayLevels LEVEL... [--games N]: how hard levels are for players of different skill. A level is GROUP/NUMBER, GROUP for all of a group, or a text file.
// The games go on past the last move, so that they tell how many moves a win takes.
const int SpareMoves = 50;

foreach (var category in (ReadOnlySpan<string>)["Level", "System"]) Log.Silence(category);
var (levels, games) = (new List<string>(), 200);
for (var i = 0; i < args.Length; i++)
{
    if (args[i] != "--games") levels.AddRange(FilesOf(args[i]));
    else if (++i == args.Length || !int.TryParse(args[i], out games) || games < 1) return Fail("--games needs a number.");
}
if (levels.Count == 0) return Fail("Which level? For example: 1/5 --games 200");

Console.WriteLine($"{"level",-20} {"player",-12} {"won",6}   moves left in the middle game, in the best and the worst of ten");
foreach (var file in levels)
{
    if (!File.Exists(file)) return Fail($"There is no level {file}");
    var faults = new List<Fault>();
    var level = LevelText.Read(file, File.ReadAllText(file), faults);
    if (faults.Count > 0) return Fail(string.Join('\n', faults));
    var moves = level.briefData!.moveCount;
    level.briefData.moveCount += SpareMoves;
    foreach (var (name, player) in HeadlessGame.Players)
    {
        var left = HeadlessGame.PlayAll(level, player, games).Select(game => game.Result == ResultID.Clear ? moves - game.Moves : -SpareMoves).Order().ToArray();
        var won = left.Count(count => count >= 0) / (double)games;
        Console.WriteLine($"{NameOf(file),-20} {name,-12} {won,6:P0}   {Text(left[games / 2]),5} {Text(left[games * 9 / 10]),5} {Text(left[games / 10]),5}");
    }
}
return 0;

static IEnumerable<string> FilesOf(string level)
{
    if (File.Exists(level)) return [level];
    var path = Content.FileOf($"Levels/{level}");
    return Directory.Exists(path) ? Directory.EnumerateFiles(path, "*.txt").OrderBy(file => int.TryParse(Path.GetFileNameWithoutExtension(file), out var number) ? number : 0) : [path + ".txt"];
}

static string NameOf(string file) => $"{Path.GetFileName(Path.GetDirectoryName(file))}/{Path.GetFileNameWithoutExtension(file)}";
static string Text(int left) => left <= -SpareMoves ? $"<-{SpareMoves}" : $"{left}";

static int Fail(string message)
{
    Console.Error.WriteLine(message);
    return 1;
}
