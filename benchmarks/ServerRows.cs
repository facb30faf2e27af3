using System.Diagnostics;
using Fernwick;
using Game.Tests;

/// What a server answers with a database on the same machine, beside a request that asks for nothing but the time.
static class ServerRows
{
    const int Players = 32;
    static readonly TimeSpan duration = TimeSpan.FromSeconds(2);

    public static void Run(Bench bench)
    {
        const string Merge = "server: a change of a record", Search = "server: a league's rivals", Invented = "server: rivals, all of them invented";
        if (!bench.Wants(Merge) && !bench.Wants(Search) && !bench.Wants(Invented)) return;
        using var servers = new CloudServers(requestsASecond: 1_000_000);
        RunAsync(bench, servers, Merge, Search, Invented).GetAwaiter().GetResult();
    }

    static async Task RunAsync(Bench bench, CloudServers servers, string merge, string search, string invented)
    {
        using var anybody = new HttpClient { BaseAddress = new(servers.Address) };
        var fields = CloudForm.MakeToDictionaryByAttribute(RichRecord.Make())!;
        var players = await Task.WhenAll(Enumerable.Range(0, Players).Select(async number =>
        {
            var cloud = new RemoteCloud(new(servers.Address), "", static _ => { });
            await cloud.SignIn();
            await cloud.SignIn("Acorn", servers.Prove($"{number}", cloud.User));
            for (var i = 0; i < 20; i++) await cloud.Write("league", $"{number}_{i}", MakeLeague($"{number}_{i}", 1 + number));
            return (Cloud: cloud, Record: await cloud.Add(fields));
        }));
        var now = DateTime.UtcNow;
        var seenIn = Enumerable.Range(0, 10).Select(i => PlayerSearch.KeyOf(now.AddMinutes(-10 * i))).ToList();
        // The first round warms everything up.
        for (var round = 0; round < 2; round++)
        {
            var bare = await Measure(_ => anybody.GetAsync("time"));
            var merges = await Measure(i =>
                players[i].Cloud.Write("users", players[i].Record, new() { ["16"] = i, ["10"] = now.Ticks }, merge: true));
            var searches = await Measure(i => players[i].Cloud.FindPlayers(new($"{i}_0", 1 + i, 9, 9, 9) { SeenIn = seenIn }));
            // Real players were all here in the last ten minutes.
            var searchesForInvented = await Measure(i =>
                players[i].Cloud.FindPlayers(new($"{i}_0", 1 + i, 9, 9, 9) { SeenIn = seenIn[2..] }));
            if (round == 0) continue;
            bench.AtLeast(merge, 150, merges, "a second", bare);
            bench.AtLeast(search, 300, searches, "a second", bare);
            bench.AtLeast(invented, 2000, searchesForInvented, "a second", bare);
        }
    }

    static Dictionary<string, object?> MakeLeague(string id, int level) =>
        new() { ["999"] = id, ["0"] = id, ["3"] = level, ["7"] = "Bramble", ["10"] = 1L, ["12"] = 0, ["16"] = false, ["17"] = 1L };

    /// All players ask at once, each as soon as the last answer is there.
    static async Task<double> Measure(Func<int, Task> ask)
    {
        var (start, answers) = (Stopwatch.GetTimestamp(), 0);
        await Task.WhenAll(Enumerable.Range(0, Players).Select(async player =>
        {
            while (Stopwatch.GetElapsedTime(start) < duration)
            {
                await ask(player);
                Interlocked.Increment(ref answers);
            }
        }));
        return answers / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
