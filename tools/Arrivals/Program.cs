using System.Globalization;
using Arrivals;
using Engine;

const string Help = """
    Lets players without a screen live some days at the fair, and writes what showed itself each time that they came in.

    dotnet run -c Release --project tools/Arrivals -- DAYS FOLDER [KIND ...]

    Each kind of player writes FOLDER/KIND.txt: a line for each arrival, with the day, the reason for coming, the level, and in their order the
    popups that opened, [what was handed over], and "~" with what a bubble or the host said. Kinds: short, half, next. Begins at level 5 (--level).
    """;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
if (args.Length < 2 || args.Contains("--help"))
{
    Console.WriteLine(Help);
    return args.Contains("--help") ? 0 : 2;
}
var (days, folder) = (int.Parse(args[0]), Directory.CreateDirectory(args[1]).FullName);
var level = Array.IndexOf(args, "--level") is > 0 and var i ? int.Parse(args[i + 1]) : 5;
var kinds = Life.Kinds.Where(kind => !args.Skip(2).Any(Life.IsKind) || args.Contains(kind.Name)).ToArray();
Log.Least = LogLevel.Error;
var hasFailed = false;
var threads = kinds.Select(kind => new Thread(() =>
{
    var life = new Life(kind, level);
    try
    {
        for (var day = 0; day < days; day++)
        {
            life.PlayDay(day);
            File.WriteAllText(Path.Combine(folder, $"{kind.Name}.txt"), life.Text);
        }
    }
    catch (Exception e)
    {
        hasFailed = true;
        Console.Error.WriteLine($"{kind.Name}: {e}");
        File.WriteAllText(Path.Combine(folder, $"{kind.Name}.txt"), $"{life.Text}\n{e}");
    }
    Console.WriteLine($"{kind.Name}: {life.Summary}");
}, 16 << 20)).ToArray();
foreach (var thread in threads) thread.Start();
foreach (var thread in threads) thread.Join();
return hasFailed ? 1 : 0;
