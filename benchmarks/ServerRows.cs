using System.Diagnostics;
using Fernwick;
using Game.Tests;

/// <summary>Requests that a server answers per second, with its database on the same machine, beside requests that only ask for the time.</summary>
static class ServerRows
{
    const int Players = 32;
    static readonly TimeSpan _duration = TimeSpan.FromSeconds(2);

    public static void Run(Bench bench)
    {
        const string Save = "server: a record takes the place of the last one", Search = "server: a league's rivals",
            Days = "server: rivals who were here in the last days", Invented = "server: rivals, all of them invented";
        if (!Array.Exists((string[])[Save, Search, Days, Invented], bench.Wants)) return;
        using var servers = new CloudServers(playersOfAddress: 100_000);
        RunAsync(bench, servers, Save, Search, Days, Invented).GetAwaiter().GetResult();
    }

    static async Task RunAsync(Bench bench, CloudServers servers, string save, string search, string days, string invented)
    {
        using var anybody = new HttpClient { BaseAddress = new(servers.Address) };
        var fields = CloudForm.MakeToDictionaryByAttribute(RichRecord.Make())!;
        var players = await Task.WhenAll(Enumerable.Range(0, Players).Select(async number =>
        {
            var cloud = new RemoteCloud(new(servers.Address), "", static _ => { });
            await cloud.SignIn();
            cloud.AccountPass = (await cloud.SignIn("Acorn", servers.Prove($"{number}", cloud)))!.Pass;
            return cloud;
        }));
        var (now, stamps) = (DateTime.UtcNow, new string[Players]);
        var seenIn = Enumerable.Range(0, 10).Select(i => PlayerSearch.KeyOf(now.AddMinutes(-10 * i))).ToList();
        // The first of the two rounds only warms everything up.
        for (var round = 0; round < 2; round++)
        {
            var bare = await Measure(_ => anybody.GetAsync("time"));
            var searches = await Measure(i => players[i].FindPlayers(new($"{i}_0", 1 + i, 9, 9, 9) { SeenIn = seenIn, Days = 7 }));
            if (round == 1) bench.AtLeast(invented, 2000, searches, "a second", bare);
        }
        for (var i = 0; i < Players; i++) await players[i].Write("league", $"{i}_0", MakeLeague($"{i}_0", 1 + i));
        for (var round = 0; round < 2; round++)
        {
            var bare = await Measure(_ => anybody.GetAsync("time"));
            var saves = await Measure(async i => stamps[i] = (await players[i].Ask(new(AccountDeed.Meet, players[i].AccountPass, 0)
            {
                Stamp = stamps[i] ?? "", Record = fields,
            })).Stamp);
            var searches = await Measure(i => players[i].FindPlayers(new($"{i}_0", 1 + i, 9, 9, 9) { SeenIn = seenIn }));
            // Leave out the last ten minutes, in which all players were here: then the server has to search by the day.
            var searchesByDay = await Measure(i => players[i].FindPlayers(new($"{i}_0", 1 + i, 9, 9, 9) { SeenIn = seenIn[2..], Days = 7 }));
            if (round == 0) continue;
            bench.AtLeast(save, 150, saves, "a second", bare);
            bench.AtLeast(search, 2000, searches, "a second", bare);
            bench.AtLeast(days, 2000, searchesByDay, "a second", bare);
        }
    }

    static Dictionary<string, object?> MakeLeague(string id, int level) =>
        new() { ["999"] = id, ["0"] = id, ["3"] = level, ["7"] = $"Bramble {level}", ["10"] = 1L, ["12"] = 0, ["16"] = false, ["17"] = 1L };

    /// <summary>Returns the answers per second. All players ask at once, and each asks again as soon as its answer is there.</summary>
    static async Task<double> Measure(Func<int, Task> ask)
    {
        var (start, answers) = (Stopwatch.GetTimestamp(), 0);
        await Task.WhenAll(Enumerable.Range(0, Players).Select(async player =>
        {
            while (Stopwatch.GetElapsedTime(start) < _duration)
            {
                await ask(player);
                Interlocked.Increment(ref answers);
            }
        }));
        return answers / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
