using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text;
using Fernwick.CloudServer;

namespace Fernwick;

public sealed class ServerTests(CloudServers servers) : IClassFixture<CloudServers>
{
    static readonly TimeSpan patience = TimeSpan.FromMinutes(3);

    readonly Dictionary<RemoteCloud, string> passes = [];

    RemoteCloud Connect(string? address = null, string pass = "")
    {
        RemoteCloud? cloud = null;
        return cloud = new(new(address ?? servers.Address), pass, kept => passes[cloud!] = kept) { Patience = patience };
    }

    async Task<RemoteCloud> SignIn(string name, string provider = "Acorn")
    {
        var cloud = Connect();
        await cloud.SignIn();
        await cloud.SignIn(provider, servers.Prove(name, cloud.User));
        return cloud;
    }

    async Task<HttpStatusCode> Ask(HttpMethod method, string path, string? body = null, string pass = "")
    {
        using var client = new HttpClient { BaseAddress = new(servers.Address) };
        using var request = new HttpRequestMessage(method, path) { Content = body is null
            ? null : new StringContent(body, Encoding.UTF8, "application/json") };
        request.Headers.ExpectContinue = true;
        if (pass != "") request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", pass);
        using var response = await client.SendAsync(request);
        return response.StatusCode;
    }

    static async Task<HttpStatusCode?> Refusal(Task asked) => (await Assert.ThrowsAsync<HttpRequestException>(() => asked)).StatusCode;

    static Fields League(string id, int level, string name = "Bramble 7") => new()
    {
        ["999"] = id, ["0"] = id, ["3"] = level, ["4"] = 0, ["5"] = "?", ["6"] = 0, ["7"] = name, ["10"] = 4L, ["12"] = 0, ["15"] = 0, ["16"] = false,
        ["17"] = 5L, ["18"] = "SE",
    };

    // ---- accounts

    [ServerFact]
    public async Task An_account_finds_its_record_on_another_computer_and_hears_of_changes()
    {
        var first = await SignIn("ann");
        var id = await first.Add(new() { ["16"] = 12, ["44"] = new Fields { ["1"] = 1, ["2"] = 2.5 } });
        var second = await SignIn("ann");
        var found = Assert.Single(await second.FindRecords());
        Assert.Equal((id, 12L, 2.5), (found.Key, found.Value["16"], ((Fields)found.Value["44"]!)["2"]));

        var arrived = new System.Collections.Concurrent.BlockingCollection<Fields?>();
        await second.Write("users", id, new() { ["16"] = 13, ["44"] = new Fields { ["1"] = 7 } }, merge: true);
        using (first.Listen(id, arrived.Add))
        {
            Assert.True(arrived.TryTake(out var record, patience));
            Assert.Equal((13L, 7L, 2.5), (record!["16"], ((Fields)record["44"]!)["1"], ((Fields)record["44"]!)["2"]));
        }
        await second.DeleteEverything();
        using (first.Listen(id, arrived.Add))
        {
            Assert.True(arrived.TryTake(out var record, patience));
            Assert.Null(record);
        }
        Assert.Empty(await first.FindRecords());
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(first.Write("users", id, new() { ["16"] = 14 }, merge: true)));
    }

    [ServerFact]
    public async Task A_second_provider_leads_to_the_same_record_and_signing_out_takes_it_away()
    {
        var cloud = await SignIn("bea", "Beech");
        var id = await cloud.Add(new() { ["16"] = 3 });
        Assert.Equal(["Beech", "Acorn"],
            (await cloud.SignIn("Acorn", servers.Prove("bea.b", cloud.User))).Select(static account => account.Split('_')[0]));
        await cloud.Write("users", id, new() { ["16"] = 4 }, merge: true);
        Assert.Equal(id, Assert.Single(await (await SignIn("bea.b")).FindRecords()).Key);
        await cloud.SignOut("Acorn");
        await cloud.SignOut("Beech");
        Assert.Empty(await cloud.FindRecords());
    }

    // ---- attacks

    [ServerFact]
    public async Task A_proof_counts_only_for_the_login_that_it_was_made_for()
    {
        var cloud = Connect();
        await cloud.SignIn();
        using var foreignKey = RSA.Create(2048);
        string[] proofs =
        [
            "", "a.b.c", servers.Prove("eve", "another computer"),
            servers.Prove("eve", cloud.User, static proof => proof.Audience = "another game"),
            servers.Prove("eve", cloud.User, static proof => proof.Issuer = "https://elsewhere"),
            servers.Prove("eve", cloud.User, static proof => proof.Expires = DateTime.UtcNow.AddHours(-1)),
            servers.Prove("eve", cloud.User, static proof => proof.SigningCredentials = null),
            servers.Prove("eve", cloud.User,
                proof => proof.SigningCredentials = new(new Microsoft.IdentityModel.Tokens.RsaSecurityKey(foreignKey) { KeyId = "1" }, "RS256")),
        ];
        foreach (var proof in proofs) Assert.Equal(HttpStatusCode.Forbidden, await Refusal(cloud.SignIn("Acorn", proof)));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(cloud.SignIn("Nobody", servers.Prove("eve", cloud.User))));
        Assert.Single(await cloud.SignIn("Acorn", servers.Prove("eve", cloud.User)));
    }

    [ServerFact]
    public async Task Nobody_reads_or_changes_what_is_not_theirs()
    {
        var owner = await SignIn("cem");
        var id = await owner.Add(new() { ["16"] = 50 });
        await owner.Write("league", "cem_1", League("cem_1", 50));
        var account = (await owner.SignIn())[0];

        var thief = await SignIn("dan");
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(thief.Write("users", id, new() { ["16"] = 1 }, merge: true)));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(thief.Write("league", "cem_1", League("cem_1", 1))));
        Assert.Equal(HttpStatusCode.NotFound, await Refusal(thief.Read("base_users", ["cem_1"])));
        Assert.Empty(await thief.Read("users", [id]));
        Assert.Equal(HttpStatusCode.Forbidden, await Ask(HttpMethod.Get, $"/records/{id}?after=0", pass: passes[thief]));
        await thief.DeleteEverything();

        // Passes that the thief makes, or none at all.
        var forged = new Passes(new byte[32], []).Write(new(owner.User, [account]));
        var unsigned = $"{Encode("""{"alg":"none"}""")}.{forged.Split('.')[1]}.";
        var mixed = $"{passes[thief].Split('.')[0]}.{forged.Split('.')[1]}.{passes[thief].Split('.')[2]}";
        foreach (var pass in (string[])[forged, unsigned, mixed, "nonsense", ""])
            Assert.Equal(HttpStatusCode.Unauthorized, await Ask(HttpMethod.Get, "/records", pass: pass));
        Assert.Equal(50L, Assert.Single(await owner.FindRecords()).Value["16"]);
        Assert.Equal(50L, Assert.Single(await owner.Read("league", ["cem_1"]))["3"]);

        static string Encode(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text)).TrimEnd('=');
    }

    [ServerFact]
    public async Task Only_the_support_sees_a_record_by_the_number_that_its_player_tells()
    {
        await (await SignIn("ada")).Add(new() { ["12"] = "ada-7", ["16"] = 12 });
        var support = Connect();
        Assert.Equal(12L, (await support.FindRecordOf("ada-7", CloudServers.SupportKey))["16"]);
        Assert.Equal(HttpStatusCode.NotFound, await Refusal(support.FindRecordOf("ada-8", CloudServers.SupportKey)));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(support.FindRecordOf("ada-7", "a guess")));
    }

    [ServerFact]
    public async Task A_pass_of_long_ago_proves_the_computer_and_no_account()
    {
        var key = RandomNumberGenerator.GetBytes(32);
        var tokens = new Microsoft.IdentityModel.JsonWebTokens.JsonWebTokenHandler { SetDefaultTimesOnTokenCreation = false };
        var old = tokens.CreateToken(new Microsoft.IdentityModel.Tokens.SecurityTokenDescriptor
        {
            Claims = new Dictionary<string, object> { ["sub"] = "pc", ["account"] = "Acorn_1" }, Expires = DateTime.UtcNow.AddDays(-1),
            SigningCredentials = new(new Microsoft.IdentityModel.Tokens.SymmetricSecurityKey(key), "HS256"),
        });
        var (expired, valid) = (await new Passes(key, []).Read(old),
            await new Passes(key, []).Read(new Passes(key, []).Write(new("pc", ["Acorn_1"]))));
        Assert.Equal(("pc", "", "Acorn_1"), (expired!.Computer, string.Join(',', expired.Accounts), string.Join(',', valid!.Accounts)));
    }

    [ServerFact]
    public async Task Nonsense_is_refused_and_harms_nothing()
    {
        var cloud = await SignIn("fay");
        var id = await cloud.Add(new() { ["16"] = 9 });
        var pass = passes[cloud];
        (HttpMethod Method, string Path, string Body)[] requests =
        [
            (HttpMethod.Post, "/records", "{"), (HttpMethod.Post, "/records", "[]"), (HttpMethod.Post, "/records", ""),
            (HttpMethod.Post, "/records", """{"1":"\u0000"}"""),
            (HttpMethod.Post, "/records", $"{new string('[', 5000)}{new string(']', 5000)}"),
            (HttpMethod.Put, "/documents/league/fay_1?merge=false", CloudJson.Write(League("another", 5))),
            (HttpMethod.Put, "/documents/league/fay_1?merge=false", CloudJson.Write(League("fay_1", 122))),
            (HttpMethod.Put, "/documents/league/fay_1?merge=false", CloudJson.Write(League("fay_1", 5, "<b>me</b>"))),
            (HttpMethod.Put, "/documents/league/fay_1?merge=false", CloudJson.Write(League("fay_1", 5, "xXadMinXx"))),
            (HttpMethod.Put, "/documents/league/fay_1?merge=false", CloudJson.Write(new Fields(League("fay_1", 5)) { ["10"] = "x" })),
            (HttpMethod.Put, "/documents/league/fay_1?merge=false",
                CloudJson.Write(new Fields(League("fay_1", 5)) { ["40"] = new string('x', 5000) })),
            (HttpMethod.Post, "/players", """{"me":"","level":1,"lower":1,"upper":1000000,"enough":1}"""),
            (HttpMethod.Post, "/players",
                """{"me":"","level":1,"lower":1,"upper":1,"enough":1,"seenIn":["1","2","3","4","5","6","7","8","9","10","11"]}"""),
        ];
        foreach (var (method, path, body) in requests)
            Assert.True(await Ask(method, path, body, pass) is HttpStatusCode.BadRequest, $"{path} {body[..Math.Min(80, body.Length)]}");
        foreach (var path in (string[])["settings/key", "users;drop table users/1"])
            Assert.Equal(HttpStatusCode.NotFound, await Ask(HttpMethod.Put, $"/documents/{path}?merge=false", "{}", pass));
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge,
            await Ask(HttpMethod.Put, $"/documents/users/{id}?merge=false", $$"""{"1":"{{new string('x', 10 << 20)}}"}""", pass));

        // Commands to a database are texts like any other.
        const string Evil = "'); drop table users; --";
        await cloud.Write("users", id, new() { [Evil] = Evil, ["2"] = $"$1 {Evil}" }, merge: true);
        await cloud.Write("base_users", Evil, new() { ["1"] = Evil });
        Assert.Empty(await cloud.Read("league", [Evil, "\"", "{}"]));
        Assert.Equal(9,
            (await cloud.FindPlayers(new(Evil, 5, 9, 9,
                9) { SeenIn = [.. Enumerable.Range(0, 10).Select(static i => PlayerSearch.KeyOf(DateTime.UtcNow.AddMinutes(-10 * i)))] })).Count);
        var record = Assert.Single(await cloud.FindRecords()).Value;
        Assert.Equal((9L, Evil), (record["16"], record[Evil]));
        Assert.DoesNotContain(pass, servers.Log);
    }

    /// A hotel's page or a sick gateway may answer in place of the server.
    [ServerFact]
    public async Task An_answer_that_makes_no_sense_is_a_failure_and_the_next_one_counts()
    {
        using var network = new BadNetwork(servers.Address);
        var known = await SignIn("dora");
        var id = await known.Add(new() { ["16"] = 12 });
        foreach (var nonsense in BadNetwork.Nonsense)
        {
            var pass = "";
            using var cloud = new RemoteCloud(new(network.Address), "", kept => pass = kept);
            using var player = new RemoteCloud(new(network.Address), passes[known], static _ => { }) { TimeBetweenLooks = TimeSpan.FromMilliseconds(50) };
            var arrived = new System.Collections.Concurrent.BlockingCollection<Fields?>();
            network.Answer = nonsense;
            using var listening = player.Listen(id, arrived.Add);
            await Assert.ThrowsAnyAsync<Exception>(() => cloud.SignIn());
            await Assert.ThrowsAnyAsync<Exception>(() => player.GetTime());
            if (nonsense == "[null]") Assert.Empty(await player.GetProviders());
            Assert.Equal("", pass);
            network.Answer = null;
            await cloud.SignIn();
            Assert.Equal(cloud.User, new RemoteCloud(new(network.Address), pass, static _ => { }).User);
            Assert.True(arrived.TryTake(out var record, patience), nonsense);
            Assert.Equal(12L, record!["16"]);
        }
    }

    [ServerFact]
    public async Task Who_asks_a_thousand_times_a_second_is_slowed_down_alone()
    {
        var greedy = await SignIn("gus");
        var calm = await SignIn("hal");
        var start = Stopwatch.GetTimestamp();
        var answers = await Task.WhenAll(Enumerable.Range(0, 1000).Select(_ => Ask(HttpMethod.Get, "/time", pass: passes[greedy])));
        Assert.InRange(answers.Count(static answer => answer == HttpStatusCode.OK), 50, 300 + 20 * (int)Stopwatch.GetElapsedTime(start).TotalSeconds);
        Assert.All(answers, static answer => Assert.True(answer is HttpStatusCode.OK or HttpStatusCode.TooManyRequests));
        Assert.InRange(await calm.GetTime(), DateTime.UtcNow.AddSeconds(-5), DateTime.UtcNow.AddSeconds(5));
    }

    // ---- other players

    [ServerFact]
    public async Task Real_players_come_before_invented_ones()
    {
        for (var level = 30; level < 36; level++) await Connect().Write("league", $"real_{level}", League($"real_{level}", level));
        var now = DateTime.UtcNow;
        var search = new PlayerSearch("real_33", 33, 4, 5, 9) { SeenIn = [PlayerSearch.KeyOf(now), PlayerSearch.KeyOf(now.AddMinutes(-10))] };
        var found = await Connect().FindPlayers(search);
        Assert.Equal(9, found.Count);
        Assert.Equal(["real_32", "real_31", "real_30", "real_34", "real_35"],
            found.Select(static player => (string)player["999"]!).Where(static id => id.StartsWith("real")));

        // Who is left out has reported it; what others say doesn't count.
        await Connect().Write("league", "best_1", new(League("best_1", 121)) { ["12"] = 25, ["15"] = 5 });
        await Connect().Write("black_list_user", "best_1", new() { ["0"] = "best_1" }, merge: true);
        var cheat = Connect();
        await cheat.Write("league", "cheat_1", new(League("cheat_1", 121)) { ["12"] = 25, ["15"] = 5, ["17"] = 4L });
        await cheat.Write("black_list_user", "cheat_1", new() { ["0"] = "cheat_1" }, merge: true);
        var lists = await Connect().Read("global_ranking", ["global", "top_one_hundred_world_users", "top_one_hundred_se_users"]);
        Assert.Equal(3, lists.Count);
        Assert.All(lists.Skip(1), static list => Assert.Equal("best_1", ((Fields)((List<object?>)list["users"]!)[0]!)["999"]));
    }

    // ---- trouble

    [ServerFact]
    public async Task Servers_are_killed_and_the_database_starts_anew_and_nothing_written_is_lost()
    {
        var writer = await SignIn("ivy");
        var id = await writer.Add(new() { ["16"] = 0 });
        var address = servers.Start();
        var through = Connect(address, passes[writer]);
        var level = 0;
        var writing = Task.Run(async () =>
        {
            while (level < 40)
            {
                try
                {
                    await through.Write("users", id, new() { ["16"] = level + 1 }, merge: true);
                    level++;
                }
                catch (Exception e) when (e is HttpRequestException or OperationCanceledException)
                {
                }
                await Task.Delay(60);
            }
        });
        while (level < 5 && !writing.IsCompleted) await Task.Delay(10);
        servers.Kill(address);
        servers.Start(address);
        servers.RestartDatabase();
        await writing.WaitAsync(patience);
        Assert.Equal(40L, Assert.Single(await writer.FindRecords()).Value["16"]);
    }
}
