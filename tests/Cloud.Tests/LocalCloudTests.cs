global using Fields = System.Collections.Generic.Dictionary<string, object?>;

namespace Fernwick;

public sealed class LocalCloudTests : IDisposable
{
    const int LastLevel = 120;
    static readonly DateTime _start = new(2026, 3, 4, 15, 27, 0, DateTimeKind.Utc);

    readonly string _folder = Directory.CreateTempSubdirectory("cloud").FullName;
    readonly LocalCloud _cloud;
    DateTime _now = _start;

    public LocalCloudTests() => _cloud = new("me", new(["Bramble", "Hazel3", "Fern"], LastLevel), () => _now, _folder);

    public void Dispose() => Directory.Delete(_folder, true);

    static long Level(Fields player) => (long)player["3"]!;
    static string MeSince(int days) => $"me_{_start.AddDays(-days).Ticks}";

    List<string> LastHundredMinutes => [.. Enumerable.Range(0, 10).Select(i => PlayerSearch.KeyOf(_now.AddMinutes(-10 * i)))];

    [Theory]
    [InlineData(5, 0)]
    [InlineData(40, 3)]
    [InlineData(90, 50)]
    [InlineData(119, 400)]
    [InlineData(100, 0)]
    [InlineData(121, 30)]
    public async Task A_league_finds_its_nine_rivals(int level, int days)
    {
        var seenIn = LastHundredMinutes;
        var rivals = await _cloud.FindPlayers(new(MeSince(days), level, 9, 9, 9) { SeenIn = seenIn });

        Assert.Equal(9, rivals.Count);
        Assert.Equal(9, rivals.Select(rival => rival["999"]).Distinct().Count());
        Assert.All(rivals, rival => Assert.Contains((string)rival["5"]!, seenIn));
        Assert.All(rivals, rival => Assert.Equal(level > LastLevel, rival["16"]));
        var above = rivals.SkipWhile(rival => Level(rival) < level).Select(Level).ToList();
        Assert.All(above, found => Assert.True(found >= level));
        Assert.Equal(above.Order(), above);
    }

    [Fact]
    public async Task An_arena_only_has_rivals_who_have_won_in_it()
    {
        var arena = Villager.ArenaAt(_now).Ticks;
        var rivals = await _cloud.FindPlayers(new(MeSince(9), 50, 7, 7, 14) { Cycle = arena });
        Assert.Equal(14, rivals.Count);
        Assert.All(rivals, rival => Assert.True((long)rival["12"]! > 0 && (long)rival["10"]! == arena));
    }

    /// <summary>Invented players leave after sixty days, but contests may still show them after that.</summary>
    [Fact]
    public async Task Rivals_never_lose_progress()
    {
        var ids = (await _cloud.FindPlayers(new(MeSince(5), 30, 20, 20, 40))).ConvertAll(rival => (string)rival["999"]!);
        var before = await _cloud.Read("league", ids);
        for (var hour = 0; hour < 24 * 80; hour += 5)
        {
            _now = _start.AddHours(hour);
            var after = await _cloud.Read("league", ids);
            Assert.Equal(ids, after.Select(rival => rival["999"]));
            foreach (var (then, later) in before.Zip(after))
            {
                foreach (var key in (string[])["3", "4", "6", "15", "17"])
                    Assert.True((long)later[key]! >= (long)then[key]!, $"{then["999"]} lost in {key}.");
                Assert.InRange((long)later["6"]!, 1, _now.Ticks);
            }
            before = after;
        }
        Assert.All(before, rival => Assert.True(Level(rival) > 30));
    }

    [Fact]
    public async Task The_player_has_the_right_place_among_the_best_hundred()
    {
        await _cloud.Write("league", "me_1", new() { ["999"] = "me_1", ["3"] = LastLevel + 1, ["12"] = 26 });
        var best = (List<object?>)(await _cloud.Read("global_ranking", ["top_one_hundred_world_users"]))[0]["users"]!;
        Assert.Equal(100, best.Count);
        Assert.Equal("me_1", ((Fields)best[0]!)["999"]);
        Assert.Equal(best.Select(player => Level((Fields)player!)).OrderDescending(), best.Select(player => Level((Fields)player!)));
    }

    /// <summary>A player among the world's best is also among those of their country.</summary>
    [Theory]
    [InlineData("world", "AT DE PT")]
    [InlineData("de", "DE")]
    [InlineData("region", "AT PT")]
    public async Task The_world_and_each_country_have_their_own_best_hundred(string place, string countries)
    {
        var places = new RankingPlaces(["DE", "fr"]);
        var cloud = new LocalCloud("me", new(["Bramble"], LastLevel) { Places = places }, () => _now, _folder);
        foreach (var country in (string[])["AT", "DE", "PT"])
            await cloud.Write("league", country, new() { ["999"] = country, ["3"] = LastLevel + 1, ["12"] = 26, ["18"] = country });
        var (best, world) = (await Find(place), await Find("world"));
        Assert.InRange(best.Count, 99, 100);
        Assert.Equal(countries, string.Join(' ', best.Select(static player => player["999"]).Where(static id => id is string { Length: 2 }).Order()));
        Assert.All(best, player => Assert.True(places.IsIn(place, (string)player["18"]!)));
        var (known, lowest) = (best.Select(static player => player["999"]).ToHashSet(), best.Min(Level));
        Assert.All(world.Where(player => places.IsIn(place, (string)player["18"]!) && Level(player) > lowest),
            player => Assert.Contains(player["999"], known));
        Assert.Empty(await cloud.Read("global_ranking", ["top_one_hundred_nowhere_users"]));

        async Task<List<Fields>> Find(string place) =>
            ((List<object?>)(await cloud.Read("global_ranking", [$"top_one_hundred_{place}_users"]))[0]["users"]!)
                .ConvertAll(static user => (Fields)user!);
    }

    [Fact]
    public async Task A_document_comes_back_as_a_server_would_give_it()
    {
        await _cloud.Write("league", "a", new() { ["1"] = 7, ["2"] = new Fields { ["1"] = "kept", ["2"] = 2.5f } });
        var document = Assert.Single(await _cloud.Read("league", ["missing", "a"]));
        Assert.Equal(7L, document["1"]);
        Assert.Equal(new Fields { ["1"] = "kept", ["2"] = 2.5 }, document["2"]);
    }

    [Fact]
    public async Task Sent_files_stay_in_their_folder_and_the_oldest_are_deleted()
    {
        for (var i = 0; i < 3; i++)
        {
            await _cloud.Send($"../logs/{i}/a.gz", new MemoryStream(new byte[9 << 20]));
            File.SetLastWriteTimeUtc(Path.Combine(_folder, $"logs~{i}~a.gz"), _start.AddMinutes(i));
        }
        await _cloud.Send("last.gz", new MemoryStream([1]));
        Assert.Equal(["last.gz", "logs~1~a.gz", "logs~2~a.gz"], Directory.GetFileSystemEntries(_folder).Select(Path.GetFileName).Order());
    }

    /// <summary>Former versions have stored files in inner folders. The operator may have other things in the same folder.</summary>
    [Fact]
    public async Task Old_files_of_all_senders_are_deleted_and_then_their_empty_folders()
    {
        var (ann, ben, photos) = ($"{Guid.NewGuid():N}", $"Fair_{Guid.NewGuid():N}", "photos");
        foreach (var folder in (string[])[ann, photos])
        {
            Directory.CreateDirectory(Path.Combine(_folder, folder, "logs"));
            await File.WriteAllTextAsync(Path.Combine(_folder, folder, "logs", "a.gz"), "x");
        }
        foreach (var sender in (string[])[ann, ben]) await SentFiles.Keep(Path.Combine(_folder, sender), "b.gz", new MemoryStream([1]), default);
        foreach (var old in Directory.GetFiles(_folder, "*", SearchOption.AllDirectories))
            if (!old.Contains(ben)) File.SetLastWriteTimeUtc(old, _start);
        Assert.Equal(SentFiles.Measure(1), SentFiles.ForgetBefore(_folder, _start.AddDays(1)));
        Assert.Equal([ben, photos], Directory.GetDirectories(_folder).Select(Path.GetFileName).Order(StringComparer.Ordinal));
    }
}
