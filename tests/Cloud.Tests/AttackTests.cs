using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Fernwick.CloudServer;
using Npgsql;

namespace Fernwick;

/// <summary>Players with a pass may send anything. They get a clear answer, and change nothing for others.</summary>
public sealed class AttackTests(CloudServers servers) : IClassFixture<CloudServers>
{
    readonly HttpClient _anybody = new();

    static Fields League(string id, int level, int score = 0, int rounds = 0) => new()
    {
        ["999"] = id, ["0"] = id, ["3"] = level, ["4"] = score, ["7"] = "Bramble 7", ["12"] = 0, ["15"] = rounds, ["16"] = false, ["17"] = 5L,
    };

    async Task<string> NewPass(string? address = null)
    {
        var pass = "";
        using var cloud = new RemoteCloud(new(address ?? servers.Address), "", kept => pass = kept);
        await cloud.SignIn();
        return pass;
    }

    async Task<(HttpStatusCode Status, string Text)> Ask(string pass, HttpMethod method, string path, string body, string? address = null)
    {
        using var request = new HttpRequestMessage(method, (address ?? servers.Address) + path)
        {
            Content = new StringContent(body, Encoding.UTF8, "application/json"),
        };
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", pass);
        using var response = await _anybody.SendAsync(request);
        return (response.StatusCode, await response.Content.ReadAsStringAsync());
    }

    static async Task<HttpStatusCode?> Refusal(Task asked) => (await Assert.ThrowsAsync<HttpRequestException>(() => asked)).StatusCode;

    [ServerFact]
    public async Task A_player_can_go_on_at_a_new_address_of_a_known_server()
    {
        var secret = $"{Guid.NewGuid():N}{Guid.NewGuid():N}";
        RemoteCloud Come(string address, string secret, params KnownServer[] known) =>
            new(new(address), "", static _ => { }) { Secret = secret, Known = known };
        using var before = Come(servers.Address, secret);
        await before.Write("league", "anna_1", League("anna_1", 60));
        var moved = servers.Start();
        var known = new KnownServer { address = before.Place, name = await before.FindServer() };
        using var newcomer = Come(moved, secret, known);
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(newcomer.Write("league", "anna_1", League("anna_1", 1))));
        Assert.Equal($"{known.name}@{moved}", await newcomer.FindServer());
        // A stranger can also make up an ID that looks like a name, or one that fills the disk of whoever keeps it.
        foreach (var id in (string[])[$"{known.name}@{moved}", new('e', 100_000)])
        {
            using var stranger = new BadNetwork(servers.Address) { Answer = $"\"{id}\"" };
            using var caller = Come(stranger.Address, secret, known);
            await Assert.ThrowsAsync<JsonException>(() => caller.FindServer());
        }
        using var after = Come(moved, secret, known, new KnownServer { address = moved, name = known.name });
        await after.Write("league", "anna_1", League("anna_1", 61));
        Assert.Equal((before.User, "127.0.0.1"), (after.User, after.Address));
        Assert.Equal(61L, Assert.Single(await before.Read("league", ["anna_1"]))["3"]);
        using var other = Come(moved, $"{secret}2");
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(other.Write("league", "anna_1", League("anna_1", 1))));
    }

    [ServerFact]
    public async Task A_redirection_sends_no_pass_to_another_server()
    {
        using var hotel = new BadNetwork(servers.Address);
        using var stranger = new BadNetwork(servers.Address);
        using var cloud = new RemoteCloud(new(hotel.Address), "", static _ => { });
        cloud.AccountPass = $"{await cloud.FindServer()}:pass";
        await cloud.GetTime();
        hotel.Elsewhere = stranger.Address;
        await Assert.ThrowsAsync<HttpRequestException>(() => cloud.GetTime());
        Assert.Equal((true, false), (hotel.HasSeenAccounts, stranger.HasSeenAccounts));
    }

    [ServerFact]
    public async Task Impossible_results_and_bad_names_are_refused()
    {
        using var cloud = new RemoteCloud(new(servers.Address), "", static _ => { });
        await cloud.Write("league", "eve_1", League("eve_1", 60, 100));
        foreach (var (field, value) in new (string, object)[]
        {
            ("12", 2147483000), ("12", 25), ("4", 1_000_001), ("15", 9_999_999), ("3", 0), ("3", 122), ("3", "60"), ("17", -1), ("999", "eve_2"),
            ("31", 1_000_000_000_000_000), ("7", "F uck"), ("7", "n1gger"), ("7", "Whore"), ("7", "Rapist"), ("7", "<b>me</b>"),
            ("7", "fück"), ("7", "Fvck"), ("7", "씨발"), ("34", new Fields { ["1"] = new Fields() }),
        })
            Assert.Equal(HttpStatusCode.BadRequest, await Refusal(cloud.Write("league", "eve_1", new(League("eve_1", 60, 100)) { [field] = value })));
        foreach (var name in (string[])["Therapist", "Grape 7", "Scunthorpe", "Nigeria"])
            await cloud.Write("league", "eve_1", new(League("eve_1", 60, 100)) { ["7"] = name });

        // Progress that is possible, but would take longer, is only accepted in part.
        foreach (var isNew in (bool[])[false, true])
        {
            // The limit also holds for players who delete their document first.
            if (isNew) await cloud.DeleteEverything();
            await cloud.Write("league", "eve_1", League("eve_1", 121, 6000, 3000));
            var known = Assert.Single(await cloud.Read("league", ["eve_1", "eve_1"]));
            Assert.InRange((long)known["3"]!, 60, 69);
            Assert.InRange((long)known["4"]!, 100, 154);
            Assert.InRange((long)known["15"]!, 0, 5);
        }
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(cloud.Write("league", "crowd_3000000", League("crowd_3000000", 5))));
    }

    [ServerFact]
    public async Task Each_player_has_one_document_of_limited_size()
    {
        using var cloud = new RemoteCloud(new(servers.Address), "", static _ => { });
        string[] ids = [.. Enumerable.Range(0, 9).Select(static i => $"max_{i}")];
        foreach (var id in ids) await cloud.Write("league", id, League(id, 60));
        Assert.Equal("max_8", Assert.Single(await cloud.Read("league", ids))["999"]);
        for (var i = 0; i < 20; i++) await cloud.Write("league", "max_8", new(League("max_8", 60)) { [$"{1000 + i}"] = new string('x', 3000) });
        Assert.InRange(CloudJson.Write(await cloud.Read("league", ["max_8"])).Length, 10, 1000);
    }

    /// <summary>Two writes at once could block each other in the database, or each leave its document.</summary>
    [ServerFact]
    public async Task A_player_who_writes_many_documents_at_once_has_one()
    {
        RemoteCloud[] computers = [await SignIn("mia"), await SignIn("mia"), await SignIn("mia"), await SignIn("mia")];
        string[] ids = [.. Enumerable.Range(0, 8).Select(static i => $"mia_{i}")];
        for (var round = 0; round < 20; round++)
        {
            await Task.WhenAll(ids.Select((id, i) => computers[i / 2].Write("league", id, League(id, 60))));
            Assert.Single(await computers[0].Read("league", ids));
        }
    }

    /// <summary>The first document of a new ID may have any number of points.
    /// If the server forgot an ID, its player could bring such points into a running contest.</summary>
    [ServerFact]
    public async Task Results_of_an_ID_are_kept_even_if_its_player_uses_many_others()
    {
        using var cloud = new RemoteCloud(new(servers.Address), "", static _ => { });
        await cloud.Write("league", "many_0", League("many_0", 60, 100));
        var others = 1;
        var refusal = await Refusal(Task.Run(async () =>
        {
            for (; others < 50; others++) await cloud.Write("league", $"many_{others}", League($"many_{others}", 60));
        }));
        Assert.Equal(HttpStatusCode.Forbidden, refusal);
        Assert.InRange(others, 5, 20);
        await cloud.Write("league", "many_0", League("many_0", 121, 6000, 3000));
        Assert.InRange((long)Assert.Single(await cloud.Read("league", ["many_0"]))["4"]!, 100, 154);
    }

    /// <summary>An ID is no secret: everybody can read the IDs of players.</summary>
    [ServerFact]
    public async Task An_ID_belongs_to_its_first_player_and_gives_others_no_access()
    {
        var (anna, thief) = (await SignIn("anna"), await SignIn("theo"));
        await anna.Write("league", "anna_9", League("anna_9", 41));
        foreach (var (player, level) in ((RemoteCloud, int)[])[(thief, 60), (anna, 41)])
            Assert.True((await Save(player, new() { ["12"] = "anna_9", ["16"] = level })).IsKnown);
        Assert.Equal(41L, (await thief.FindRecordOf("anna_9", CloudServers.SupportKey))["16"]);
        await thief.Give("anna_9", CloudServers.SupportKey, new() { ["0"] = 500 });
        Assert.Equal((1, 0), ((await Look(anna)).Gifts.Count, (await Look(thief)).Gifts.Count));

        // A brother who plays on at Anna's computer without her account is another player.
        var (pass, brother) = (anna.AccountPass, anna);
        brother.AccountPass = "";
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(brother.Write("league", "anna_9", League("anna_9", 42))));
        await brother.Write("league", "ben_9", League("ben_9", 42));
        await brother.DeleteEverything();
        Assert.Equal("anna_9", Assert.Single(await thief.Read("league", ["anna_9", "ben_9"]))["999"]);

        // Anna's document is gone, but the ID stays hers.
        anna.AccountPass = pass;
        await anna.Ask(new(AccountDeed.Delete, pass, 0));
        Assert.Empty(await thief.Read("league", ["anna_9"]));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(thief.Write("league", "anna_9", League("anna_9", 42))));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(thief.Write("base_users", "anna_9", new() { ["1"] = "anna_9" })));
        await (await SignIn("anna")).Write("league", "anna_9", League("anna_9", 1));
    }

    /// <summary>Otherwise one account could fill a contest.</summary>
    [ServerFact]
    public async Task An_account_is_one_player_although_its_computers_had_documents_before()
    {
        var first = await SignIn("ida");
        await first.Write("league", "ida_1", League("ida_1", 60));
        using var second = new RemoteCloud(new(servers.Address), "", static _ => { });
        await second.Write("league", "ida_2", League("ida_2", 60));
        second.AccountPass = (await second.SignIn("Acorn", servers.Prove("ida", second)))!.Pass;
        foreach (var id in (string[])["ida_2", "ida_1", "ida_2"])
        {
            await second.Write("league", id, League(id, 121));
            Assert.Equal(id, Assert.Single(await first.Read("league", ["ida_1", "ida_2"]))["999"]);
        }
        // Levels count together, so that they can't be won under two IDs at once.
        Assert.InRange((long)(await first.Read("league", ["ida_2"]))[0]["3"]!, 60, 62);
    }

    async Task<RemoteCloud> SignIn(string name)
    {
        var cloud = new RemoteCloud(new(servers.Address), "", static _ => { });
        await cloud.SignIn();
        cloud.AccountPass = (await cloud.SignIn("Acorn", servers.Prove(name, cloud)))!.Pass;
        return cloud;
    }

    static Task<AccountState> Look(RemoteCloud cloud) => cloud.Ask(new(AccountDeed.Meet, cloud.AccountPass, 0));

    static async Task<AccountState> Save(RemoteCloud cloud, Fields record) =>
        await cloud.Ask(new(AccountDeed.Meet, cloud.AccountPass, 0) { Stamp = (await Look(cloud)).Stamp, Record = record });

    /// <summary>`bytes`: size of a record.</summary>
    static Fields Record(int bytes) => new() { ["16"] = 5, ["90"] = new string('x', bytes) };

    [ServerFact]
    public async Task Records_are_written_up_to_a_limit_of_bytes()
    {
        using var cloud = await SignIn("rob");
        var (record, written) = (Record(1_000_000), 0);
        while (written < 40 && !(await Save(cloud, record)).IsTurnedAway) written++;
        Assert.InRange(written, 9, 30);
        Assert.NotNull((await Look(cloud)).Record);
        // All computers of an account share the limit.
        Assert.True((await Save(await SignIn("rob"), record)).IsTurnedAway);
    }

    [ServerFact]
    public async Task Others_meet_few_new_players_of_one_address_but_all_of_them_can_play()
    {
        // Other tests with the same server count as well, so this one is alone.
        using var alone = new CloudServers();
        var met = 0;
        for (var i = 0; i < 100; i++)
        {
            var pass = await NewPass(alone.Address);
            var written = await Ask(pass, HttpMethod.Put, $"/documents/league/new_{i}", CloudJson.Write(League($"new_{i}", 5)), alone.Address);
            if (written.Status == HttpStatusCode.OK) met++;
            Assert.Equal(HttpStatusCode.OK, (await Ask(pass, HttpMethod.Post, "/read/league", """["new_0"]""", alone.Address)).Status);
        }
        Assert.InRange(met, 60, 90);
    }

    /// <summary>A stranger's server passes on the proof of a player who has signed in there.</summary>
    [ServerFact]
    public async Task A_sign_in_at_a_strangers_server_opens_no_account_elsewhere()
    {
        var pass = "";
        using var cloud = new RemoteCloud(new(servers.Address), "", kept => pass = kept);
        await cloud.SignIn();
        // The stranger chooses the name under which the player's game knows this computer, also one with a line break and an address.
        foreach (var place in (string[])["http://eve.example", "http://127.0.0.1/\nhttp://eve.example", cloud.Place])
        {
            var proof = servers.Prove("ben", cloud, address: place);
            var answer = await Ask(pass, HttpMethod.Post, "/account/sign-in",
                $$"""{"question":"1","provider":"Acorn","proof":"{{proof}}","address":{{JsonSerializer.Serialize(place)}}}""");
            Assert.Equal((HttpStatusCode.OK, place == cloud.Place), (answer.Status, answer.Text.Contains("\"pass\"")));
        }
        // A stranger may also run a server on the player's own computer.
        using var fair = new RemoteCloud(new(servers.Start(addresses: "https://fair.example.org")), "", static _ => { });
        await fair.SignIn();
        Assert.Null(await fair.SignIn("Acorn", servers.Prove("ben", fair)));
    }

    /// <summary>The server remembers each ended pass for years.</summary>
    [ServerFact]
    public async Task Sign_ins_of_one_account_are_limited()
    {
        using var cloud = await SignIn("sia");
        var signIns = 0;
        var refusal = await Refusal(Task.Run(async () =>
        {
            for (; signIns < 200; signIns++) await cloud.SignIn("Acorn", servers.Prove("sia", cloud));
        }));
        Assert.Equal(HttpStatusCode.TooManyRequests, refusal);
        Assert.InRange(signIns, 50, 100);
    }

    /// <summary>A file and a folder of the same name come at once, and meanwhile their sender deletes everything.</summary>
    [ServerFact]
    public async Task Files_and_folders_with_the_same_name_raise_no_server_error()
    {
        var passes = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => NewPass()));
        var answers = await Task.WhenAll(passes.SelectMany(pass => Enumerable.Range(0, 5).SelectMany(i => new[]
        {
            Ask(pass, HttpMethod.Put, $"/files/{i}", "x"), Ask(pass, HttpMethod.Put, $"/files/{i}/y", "x"),
            Ask(pass, HttpMethod.Delete, "/everything", ""),
        })));
        Assert.All(answers, static answer => Assert.True(answer.Status is HttpStatusCode.OK, $"{answer}"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(servers.Files));
    }

    /// <summary>The database has run the statement, but the server never gets the answer, and may ask again.</summary>
    [ServerFact]
    public async Task A_lost_answer_of_the_database_does_no_harm()
    {
        _ = servers.Address;
        using var line = new LostAnswers(servers.Database);
        await using var database = NpgsqlDataSource.Create(line.Database);
        var (documents, player) = (new Documents(database), new Player("lost"));
        foreach (var id in (string[])["lost_1", "lost_2"])
        {
            line.Loses = "insert into base_users";
            await documents.WriteOwn("base_users", id, player, "{}");
            Assert.Null(line.Loses);
        }
        await using var left = database.CreateCommand("select string_agg(id, ' ') from base_users where owners = '{lost}'");
        Assert.Equal("lost_2", await left.ExecuteScalarAsync());
    }

    /// <summary>The database can't store half a letter or the character 0.
    /// It returns numbers with all digits, so 1e131000 would become a very long text.</summary>
    [Theory]
    [InlineData("""{"1":1e131000}""", false)]
    [InlineData("""{"1":[{"2":1e-131000}]}""", false)]
    [InlineData("""{"1":1e99999999999999999999}""", false)]
    [InlineData("""{"1":"\ud800"}""", false)]
    [InlineData("""{"1":"a\u0000"}""", false)]
    [InlineData("""{"\u0000":1}""", false)]
    [InlineData("""{"1":3.4028235E+38,"2":-1.5e-7,"3":"\ud83c\udf3b \\u0000","4":9223372036854775807}""", true)]
    public void Records_that_the_database_cannot_keep_are_refused(string record, bool canBe)
    {
        var bytes = Encoding.UTF8.GetBytes(record);
        if (canBe) Assert.Equal(bytes, SoundJson.Check(bytes));
        else Assert.Throws<CloudServer.Refusal>(() => SoundJson.Check(bytes));
        foreach (var (value, count) in ((string, int)[])[("1e300", 4000), ("{}", 70_000)])
            Assert.Throws<CloudServer.Refusal>(() => SoundJson.Check(Encoding.UTF8.GetBytes($"[{string.Join(',', Enumerable.Repeat(value, count))}]")));
    }

    /// <summary>Faulty requests are answered with the reason, and raise no alarm.</summary>
    [ServerFact]
    public async Task Nonsense_gets_a_clear_answer_and_is_not_logged()
    {
        var pass = await NewPass();
        var deep = string.Concat(Enumerable.Repeat("{\"1\":", 200)) + "1" + new string('}', 200);
        foreach (var (method, path, body) in new[]
        {
            (HttpMethod.Post, "/players", "{}"), (HttpMethod.Post, "/players", "null"), (HttpMethod.Post, "/read/league", "[null]"),
            (HttpMethod.Post, "/read/league", $"[{string.Join(',', Enumerable.Range(0, 101))}]"), (HttpMethod.Post, "/support/record", "{}"),
            (HttpMethod.Put, "/documents/league/a_1", """{"999":"a_1","999":"a_1"}"""), (HttpMethod.Put, "/documents/league/a_1", "[]"),
            (HttpMethod.Put, "/documents/base_users/a_1", deep), (HttpMethod.Put, "/documents/black_list_user/a_1", deep),
            (HttpMethod.Put, $"/documents/base_users/{new string('x', 300)}", "{}"), (HttpMethod.Post, "/newcomer", """{"secret":"x"}"""),
            (HttpMethod.Put, $"/files/{new string('x', 300)}", "x"), (HttpMethod.Put, "/files//", "x"),
            (HttpMethod.Put, "/documents/league/a_1", """{"7":"\ud800"}"""), (HttpMethod.Post, "/read/league", """["\u0000"]"""),
            (HttpMethod.Put, "/documents/base_users/a_1", """{"4":{"\ud800":1}}"""),
            (HttpMethod.Post, "/players", """{"me":"\u0000","level":1,"lower":1,"upper":1,"enough":1,"seenIn":["\u0000"]}"""),
        })
            Assert.True((await Ask(pass, method, path, body)).Status == HttpStatusCode.BadRequest, $"{path} {body[..Math.Min(body.Length, 60)]}");
        foreach (var charset in (string[])["utf-7", "none"])
        {
            using var body = new StringContent("{}", new MediaTypeHeaderValue("application/json", charset));
            Assert.Equal(HttpStatusCode.BadRequest, (await _anybody.PostAsync($"{servers.Address}/newcomer", body)).StatusCode);
        }
        Assert.DoesNotContain("fail:", servers.Log);
        Assert.DoesNotContain("ERROR:", servers.Log);
    }

    /// <summary>An old table is tidied up by the database, which may take hours.</summary>
    [ServerFact]
    public async Task A_starting_server_does_not_block_the_others()
    {
        using var cloud = new RemoteCloud(new(servers.Address), "", static _ => { });
        await using var database = NpgsqlDataSource.Create(servers.Database);
        await using var line = await database.OpenConnectionAsync();
        await using var tidying = await line.BeginTransactionAsync();
        await using (var hold = new NpgsqlCommand("lock table league, base_users in share update exclusive mode", line))
            await hold.ExecuteNonQueryAsync();
        var next = servers.Start();
        await cloud.Write("league", "kim_1", League("kim_1", 7)).WaitAsync(TimeSpan.FromSeconds(10));
        Assert.Equal(HttpStatusCode.OK, (await _anybody.GetAsync($"{next}/ready")).StatusCode);
    }
}
