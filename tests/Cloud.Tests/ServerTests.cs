using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text;
using Fernwick.CloudServer;
using Npgsql;

namespace Fernwick;

public sealed class ServerTests(CloudServers servers) : IClassFixture<CloudServers>
{
    static readonly TimeSpan _patience = TimeSpan.FromMinutes(3);

    readonly Dictionary<RemoteCloud, string> _passes = [];

    RemoteCloud Connect(string? address = null, string pass = "")
    {
        RemoteCloud? cloud = null;
        return cloud = new(new(address ?? servers.Address), pass, kept => _passes[cloud!] = kept) { Patience = _patience };
    }

    async Task<RemoteCloud> SignIn(string name, string provider = "Acorn", string? address = null)
    {
        var cloud = Connect(address);
        await cloud.SignIn();
        cloud.AccountPass = (await cloud.SignIn(provider, servers.Prove(name, cloud)))!.Pass;
        return cloud;
    }

    static Task<AccountState> Look(RemoteCloud cloud) => cloud.Ask(new(AccountDeed.Meet, cloud.AccountPass, 0));
    static async Task<Fields?> Find(RemoteCloud cloud) => (await Look(cloud)).Record;

    static async Task<AccountState> Save(RemoteCloud cloud, Fields record)
    {
        var there = await Look(cloud);
        return await cloud.Ask(new(AccountDeed.Meet, cloud.AccountPass, there.Life) { Stamp = there.Stamp, Record = record });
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
    public async Task A_record_only_replaces_the_one_that_its_sender_has_seen()
    {
        var (first, second) = (await SignIn("ann"), await SignIn("ann"));
        var (begun, seen) = (await Save(first, new() { ["16"] = 12, ["44"] = new Fields { ["2"] = 2.5 } }), await Look(second));
        Assert.Equal((12L, 2.5, begun.Stamp), (seen.Record!["16"], ((Fields)seen.Record["44"]!)["2"], seen.Stamp));

        // The answer leaves out a record that the sender has seen.
        var write = new AccountQuestion(AccountDeed.Meet, second.AccountPass, 0)
            { Stamp = seen.Stamp, Record = new() { ["16"] = 13 }, IsSure = true };
        var written = await second.Ask(write);
        Assert.Equal((true, true, null), (written.IsKnown, written.IsSure, written.Record));
        Assert.Equal((true, null), (await second.Ask(write with { Stamp = written.Stamp, Record = null })
            is var same ? (same.IsKnown, same.Record) : default));

        // Late and repeated messages change nothing, and neither do those of a deleted game.
        foreach (var late in (string[])[begun.Stamp, "", "nonsense"])
        {
            var refused = await first.Ask(write with { Pass = first.AccountPass, Stamp = late, Record = new() { ["16"] = 1 } });
            Assert.Equal((13L, written.Stamp, false), (refused.Record!["16"], refused.Stamp, refused.IsSure));
        }
        Assert.Null((await first.Ask(write with { Life = -1, Stamp = written.Stamp, Record = new() { ["16"] = 1 } })).Record);
        Assert.Equal(13L, (await Find(first))!["16"]);
    }

    [ServerFact]
    public async Task A_repeated_deletion_of_an_account_leaves_its_new_game_alone()
    {
        var cloud = await SignIn("amy");
        await Save(cloud, new() { ["16"] = 5 });
        await cloud.Write("league", "amy_1", League("amy_1", 5));
        foreach (var computer in (RemoteCloud[])[cloud, await SignIn("amy")]) await computer.Send($"amy/{computer.User}", new MemoryStream([1]));
        Assert.Equal(2, CountFiles());
        var deletion = new AccountQuestion(AccountDeed.Delete, cloud.AccountPass, 0);
        Assert.Equal((1, null), (await cloud.Ask(deletion) is var state ? (state.Life, state.Record) : default));
        Assert.Empty(await cloud.Read("league", ["amy_1"]));
        Assert.Equal(0, CountFiles());
        var next = await SignIn("amy");
        await Save(next, new() { ["16"] = 2 });
        await next.Write("league", "amy_2", League("amy_2", 2));
        // The pass from before the deletion opens nothing any more.
        Assert.Equal((1, null), (await cloud.Ask(deletion) is var later ? (later.Life, later.Record) : default));
        Assert.Equal(2L, (await Save(cloud, new() { ["16"] = 9 }) is var refused && refused.Record is null ? await Find(next) : null)!["16"]);
        Assert.Single(await next.Read("league", ["amy_2"]));

        int CountFiles() => Directory.GetFiles(servers.Files, "amy~*", SearchOption.AllDirectories).Length;
    }

    [ServerFact]
    public async Task Two_sign_ins_can_lead_to_one_account_and_signing_out_ends_a_pass()
    {
        var cloud = await SignIn("bea", "Beech");
        await Save(cloud, new() { ["16"] = 3 });
        // A sign-in is only added with a proof of the known one, and only if it has no record yet.
        await Save(await SignIn("bob"), new() { ["16"] = 9 });
        foreach (var (name, known) in new[] { ("eve.b", "eve"), ("eve.b", ""), ("bob", "bea") }) Assert.Null(await Add(name, known));
        // On another computer, she has just signed in with it, and has sent nothing yet.
        var laptop = await SignIn("bea.b");
        var account = (await Add("bea.b", "bea"))!.Account;
        Assert.Equal(1, (await laptop.Ask(new(AccountDeed.Meet, laptop.AccountPass, 0))).Life);
        var other = await SignIn("bea.b");
        Assert.Equal(3L, (await Find(other))!["16"]);
        // Each provider has one sign-in.
        Assert.Null(await Add("eve.b", "bea"));

        var pass = cloud.AccountPass;
        Assert.True((await cloud.Ask(new(AccountDeed.End, pass, 0))).IsRefused);
        Assert.True((await cloud.Ask(new(AccountDeed.Meet, pass, 0) { Record = new() { ["16"] = 1 } })).IsRefused);
        Assert.True((await cloud.Ask(new(AccountDeed.Delete, pass, 0))).IsRefused);
        Assert.Equal(3L, (await Find(other))!["16"]);
        var forged = $"{pass.Split(':')[0]}:{new AccountPasses(new byte[32]).Write(new(account.Split(':')[1], "1"))}";
        Assert.True((await cloud.Ask(new(AccountDeed.Meet, forged, 0))).IsUnknown);

        Task<SignedIn?> Add(string name, string known) => cloud.SignIn("Acorn", servers.Prove(name, cloud),
            new(cloud.AccountPass, "Beech", known == "" ? "" : servers.Prove(known, cloud)));
    }

    /// <summary>Without these rules, a guest at an unlocked computer could add a sign-in, and lock the player out with it.</summary>
    [ServerFact]
    public async Task A_provider_is_removed_with_a_proof_of_another_one_but_the_first_one_stays()
    {
        var cloud = await SignIn("mel", "Beech");
        await Save(cloud, new() { ["16"] = 3 });
        Assert.NotNull(await cloud.SignIn("Acorn", servers.Prove("mel.b", cloud), new(cloud.AccountPass, "Beech", servers.Prove("mel", cloud))));
        var other = await SignIn("mel.b");
        foreach (var (removed, provider, name) in new[] { ("Acorn", "Acorn", "mel.b"), ("Acorn", "Beech", "eve"), ("Beech", "Acorn", "mel.b") })
            Assert.Null(await Remove(removed, provider, name));
        Assert.Equal(3L, (await Find(other))!["16"]);

        cloud.AccountPass = (await Remove("Acorn", "Beech", "mel"))!.Pass;
        Assert.Equal(3L, (await Find(cloud))!["16"]);
        Assert.True((await Look(other)).IsRefused);
        Assert.Null(await Find(await SignIn("mel.b")));

        Task<SignedIn?> Remove(string removed, string provider, string name) =>
            cloud.SignIn(removed, "", new(cloud.AccountPass, provider, servers.Prove(name, cloud)));
    }

    /// <summary>The account began with a provider that is no longer offered. A guest has added the own Acorn account.</summary>
    [ServerFact]
    public async Task Only_the_first_provider_removes_others_and_then_older_passes_end()
    {
        _ = servers.Address;
        await using var database = NpgsqlDataSource.Create(servers.Database);
        var (records, oak, beech, acorn) = (new Records(new(database)), NameAt("Oak"), NameAt("Beech"), NameAt("Acorn"));
        var account = await records.SignIn(oak);
        Assert.True(await records.Add(beech, oak, account) && await records.Add(acorn, beech, account));
        Assert.False(await records.Remove("Beech", acorn, account) || await records.Remove("Oak", acorn, account));
        // Passes of older servers don't tell which provider has made them.
        Assert.True(await records.Counts(new(account, "old")));
        AccountPass[] passes = [new(account, "1", SignIn: await records.KeyOf(beech)), new(account, "2", SignIn: await records.KeyOf(acorn))];
        Assert.True(await records.Remove("Acorn", oak, account));
        Assert.False(await records.Counts(new(account, "old")));
        Assert.True(await records.Counts(passes[0]));
        // A provider that is added again doesn't bring back its old passes, such as that of a lost computer.
        Assert.True(await records.Add(acorn, oak, account));
        Assert.False(await records.Counts(passes[1]));
        Assert.True(await records.Counts(new(account, "3", SignIn: await records.KeyOf(acorn))));

        static string NameAt(string provider) => $"{provider}_{Passes.Hash($"{provider} olga")[..32]}";
    }

    [ServerFact]
    public async Task Providers_may_have_names_that_begin_alike()
    {
        _ = servers.Address;
        await using var database = NpgsqlDataSource.Create(servers.Database);
        var (records, club) = (new Records(new(database)), $"Club_Old_{Passes.Hash("ina")[..32]}");
        var account = await records.SignIn(club);
        Assert.True(await records.Add($"Club_{Passes.Hash("ina")[..32]}", club, account));
        Assert.False(await records.Add($"Club_{Passes.Hash("eve")[..32]}", club, account));
    }

    [ServerFact]
    public async Task An_account_stays_the_same_if_its_provider_is_written_with_a_slash_or_without()
    {
        var other = servers.Start(slash: "/");
        foreach (var (name, first, second) in new[] { ("kai", servers.Address, other), ("lea", other, servers.Address) })
        {
            await Save(await SignIn(name, address: first), new() { ["16"] = 7 });
            Assert.Equal(7L, (await Find(await SignIn(name, address: second)))!["16"]);
        }
    }

    [ServerFact]
    public async Task Rows_that_were_unused_for_long_are_deleted()
    {
        var player = Connect();
        await player.Write("league", "used", League("used", 5));
        await using var database = NpgsqlDataSource.Create(servers.Database);
        await using (var old = database.CreateCommand("""
            insert into ended_passes values ('old', current_date - 2000), ('late', current_date - 1000);
            insert into league (id, owners, fields, written) values ('old', '{}', '{}', current_date - 200), ('late', '{}', '{}', current_date - 100);
            update league set written = current_date - 200 where id = 'used'
            """)) await old.ExecuteNonQueryAsync();
        await player.Write("league", "used", League("used", 6));
        await Housekeeping.ForgetRows(new(database));
        await using var left = database.CreateCommand("""
            select string_agg(id, ' ') from (select id from ended_passes union all select id from league) ids where id in ('old', 'late')
            """);
        Assert.Equal("late late", await left.ExecuteScalarAsync());
        Assert.Single(await player.Read("league", ["used"]));
    }

    // ---- attacks

    [ServerFact]
    public async Task A_proof_counts_only_for_the_login_that_it_was_made_for()
    {
        var (cloud, other) = (Connect(), Connect());
        await cloud.SignIn();
        await other.SignIn();
        using var foreignKey = RSA.Create(2048);
        string[] proofs =
        [
            "", "a.b.c", servers.Prove("", cloud), servers.Prove("eve", other), servers.Prove("eve", cloud, address: "http://127.0.0.1:5"),
            servers.Prove("eve", cloud, static proof => proof.Audience = "another game"),
            servers.Prove("eve", cloud, static proof => proof.Claims["azp"] = "another game"),
            servers.Prove("eve", cloud, static proof => proof.Issuer = "https://elsewhere"),
            servers.Prove("eve", cloud, static proof => proof.Expires = DateTime.UtcNow.AddHours(-1)),
            servers.Prove("eve", cloud, static proof => proof.SigningCredentials = null),
            servers.Prove("eve", cloud,
                proof => proof.SigningCredentials = new(new Microsoft.IdentityModel.Tokens.RsaSecurityKey(foreignKey) { KeyId = "1" }, "RS256")),
        ];
        foreach (var proof in proofs) Assert.Null(await cloud.SignIn("Acorn", proof));
        Assert.Null(await cloud.SignIn("Nobody", servers.Prove("eve", cloud)));
        var good = servers.Prove("eve", cloud);
        Assert.NotNull(await cloud.SignIn("Acorn", good));
        // Somebody in the same network may have recorded it.
        foreach (var end in (string[])["", "=="]) Assert.Null(await cloud.SignIn("Acorn", good + end));
    }

    [ServerFact]
    public async Task Nobody_can_read_or_change_the_data_of_others()
    {
        var owner = await SignIn("cem");
        await Save(owner, new() { ["16"] = 50 });
        await owner.Write("league", "cem_1", League("cem_1", 50));

        var thief = await SignIn("dan");
        Assert.Null(await Find(thief));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(thief.Write("league", "cem_1", League("cem_1", 1))));
        await thief.DeleteEverything();
        await thief.Ask(new(AccountDeed.Delete, thief.AccountPass, 0));

        // Try passes that the thief has made, no pass at all, and a computer's pass in place of an account's.
        var forged = new Passes(new byte[32]).Write(new(owner.User));
        var unsigned = $"{Encode("""{"alg":"none"}""")}.{forged.Split('.')[1]}.";
        var mixed = $"{_passes[thief].Split('.')[0]}.{forged.Split('.')[1]}.{_passes[thief].Split('.')[2]}";
        foreach (var pass in (string[])[forged, unsigned, mixed, "nonsense", "", owner.AccountPass])
            Assert.Equal(HttpStatusCode.Unauthorized, await Ask(HttpMethod.Delete, "/everything", pass: pass));
        foreach (var pass in (string[])[forged, unsigned, mixed, "nonsense", "", _passes[owner]])
            Assert.True((await thief.Ask(new(AccountDeed.Meet, pass, 0))).IsUnknown);
        Assert.Equal(50L, (await Find(owner))!["16"]);
        Assert.Equal(50L, Assert.Single(await owner.Read("league", ["cem_1"]))["3"]);

        static string Encode(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text)).TrimEnd('=');
    }

    [ServerFact]
    public async Task Only_the_support_can_read_a_record_and_give_something_to_its_player()
    {
        var ada = await SignIn("ada");
        var saved = await Save(ada, new() { ["12"] = "ada-7", ["16"] = 12 });
        var support = Connect();
        Assert.Equal(12L, (await support.FindRecordOf("ada-7", CloudServers.SupportKey))["16"]);
        Assert.Equal(HttpStatusCode.NotFound, await Refusal(support.FindRecordOf("ada-8", CloudServers.SupportKey)));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(support.FindRecordOf("ada-7", "a guess")));
        // A server without a key has no support.
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(Connect(servers.Start(supportKey: "")).FindRecordOf("ada-7", "")));

        for (var i = 0; i < 2; i++) await support.Give("ada-7", CloudServers.SupportKey, new() { ["0"] = 500 });
        Assert.Equal(HttpStatusCode.NotFound, await Refusal(support.Give("ada-8", CloudServers.SupportKey, new() { ["0"] = 500 })));
        Assert.Equal(HttpStatusCode.Forbidden, await Refusal(support.Give("ada-7", "a guess", new() { ["0"] = 500 })));
        var there = await Look(ada);
        Assert.NotEqual(saved.Stamp, there.Stamp);
        Assert.Equal([500L, 500L], there.Gifts.Select(static gift => gift["0"]));
        Assert.Equal(2, there.Gifts.DistinctBy(static gift => gift["99"]).Count());
    }

    [ServerFact]
    public async Task Nonsense_is_refused_and_harms_nothing()
    {
        var cloud = await SignIn("fay");
        await Save(cloud, new() { ["16"] = 9 });
        var pass = _passes[cloud];
        (HttpMethod Method, string Path, string Body)[] requests =
        [
            (HttpMethod.Post, "/account/Meet", "{"), (HttpMethod.Post, "/account/Meet", "[]"), (HttpMethod.Post, "/account/Meet", ""),
            (HttpMethod.Post, "/account/Meet", "{}"), (HttpMethod.Post, "/account/Steal", """{"question":"1","life":0,"stamp":"","isSure":false}"""),
            (HttpMethod.Post, "/account/Meet", $"{new string('[', 5000)}{new string(']', 5000)}"),
            (HttpMethod.Put, "/documents/league/fay_1", CloudJson.Write(League("another", 5))),
            (HttpMethod.Put, "/documents/league/fay_1", CloudJson.Write(League("fay_1", 122))),
            (HttpMethod.Put, "/documents/league/fay_1", CloudJson.Write(League("fay_1", 5, "<b>me</b>"))),
            (HttpMethod.Put, "/documents/league/fay_1", CloudJson.Write(League("fay_1", 5, "xXadMinXx"))),
            (HttpMethod.Put, "/documents/league/fay_1", CloudJson.Write(new Fields(League("fay_1", 5)) { ["10"] = "x" })),
            (HttpMethod.Put, "/documents/league/fay_1",
                CloudJson.Write(new Fields(League("fay_1", 5)) { ["40"] = new string('x', 5000) })),
            (HttpMethod.Post, "/players", """{"me":"","level":1,"lower":1,"upper":1000000,"enough":1}"""),
            (HttpMethod.Post, "/players",
                """{"me":"","level":1,"lower":1,"upper":1,"enough":1,"seenIn":["1","2","3","4","5","6","7","8","9","10","11"]}"""),
        ];
        foreach (var (method, path, body) in requests)
            Assert.True(await Ask(method, path, body, pass) is HttpStatusCode.BadRequest, $"{path} {body[..Math.Min(80, body.Length)]}");
        foreach (var path in (string[])["settings/key", "users;drop table users/1"])
            Assert.Equal(HttpStatusCode.NotFound, await Ask(HttpMethod.Put, $"/documents/{path}", "{}", pass));
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge,
            await Ask(HttpMethod.Post, "/account/Meet", $$"""{"1":"{{new string('x', 10 << 20)}}"}""", pass));

        // Commands to a database are texts like any other.
        const string Evil = "'); drop table users; --";
        await Save(cloud, new() { ["16"] = 9, [Evil] = Evil, ["2"] = $"$1 {Evil}" });
        // Operators copy IDs into commands.
        Assert.Equal(HttpStatusCode.BadRequest, await Refusal(cloud.Write("base_users", Evil, new() { ["1"] = Evil })));
        Assert.Equal(HttpStatusCode.BadRequest, await Refusal(cloud.Write("league", "x$(y)", League("x$(y)", 5))));
        Assert.Empty(await cloud.Read("league", [Evil, "\"", "{}"]));
        Assert.Equal(9,
            (await cloud.FindPlayers(new(Evil, 5, 9, 9,
                9) { SeenIn = [.. Enumerable.Range(0, 10).Select(static i => PlayerSearch.KeyOf(DateTime.UtcNow.AddMinutes(-10 * i)))] })).Count);
        var record = await Find(cloud);
        Assert.Equal((9L, Evil), (record!["16"], record[Evil]));
        Assert.DoesNotContain(pass, servers.Log);
    }

    /// <summary>A hotel's page or a sick gateway may answer in place of the server.</summary>
    [ServerFact]
    public async Task An_answer_that_makes_no_sense_is_a_failure_and_the_next_one_counts()
    {
        using var network = new BadNetwork(servers.Address);
        var known = await SignIn("dora");
        await Save(known, new() { ["16"] = 12 });
        foreach (var nonsense in BadNetwork.Nonsense)
        {
            var pass = "";
            using var cloud = new RemoteCloud(new(network.Address), "", kept => pass = kept);
            using var player = new RemoteCloud(new(network.Address), _passes[known], static _ => { }) { AccountPass = known.AccountPass };
            await player.GetTime();
            network.Answer = nonsense;
            await Assert.ThrowsAnyAsync<Exception>(() => cloud.SignIn());
            await Assert.ThrowsAnyAsync<Exception>(() => player.GetTime());
            await Assert.ThrowsAnyAsync<Exception>(() => Look(player));
            if (nonsense == "[null]") Assert.Empty(await player.GetProviders());
            Assert.Equal("", pass);
            network.Answer = null;
            await cloud.SignIn();
            Assert.Equal(cloud.User, new RemoteCloud(new(network.Address), pass, static _ => { }).User);
            Assert.Equal(12L, (await Find(player))!["16"]);
        }
    }

    /// <summary>A server that has run with a wrong folder for an hour doesn't know the passes from that hour later.</summary>
    [ServerFact]
    public async Task A_game_with_a_pass_of_another_server_is_the_same_player_as_before()
    {
        var pass = "";
        using var before = new RemoteCloud(new(servers.Address), "", kept => pass = kept);
        await before.SignIn();
        using var after = new RemoteCloud(new(servers.Address), pass[..pass.LastIndexOf('.')] + ".other", static _ => { }) { Secret = before.Secret };
        await Assert.ThrowsAsync<HttpRequestException>(() => after.SignIn());
        await after.SignIn();
        Assert.Equal(before.User, after.User);
    }

    // ---- other players

    [ServerFact]
    public async Task Real_players_come_before_invented_ones()
    {
        foreach (var (level, name) in ((int, string)[])[(30, "Ann"), (31, "Ben"), (32, "Cem"), (33, "Dora"), (34, "Eva"), (35, "Fay"), (36, "cem")])
            await (await SignIn($"real{level}")).Write("league", $"real_{level}", League($"real_{level}", level, name));
        var now = DateTime.UtcNow;
        // Ask for the last 100 minutes, as games do. At some hours, less time has too few invented players of this pace.
        var search = new PlayerSearch("real_33", 33, 4, 5, 9)
        {
            SeenIn = [.. Enumerable.Range(0, 10).Select(i => PlayerSearch.KeyOf(now.AddMinutes(-10 * i)))],
        };
        var found = await (await SignIn("real30")).FindPlayers(search);
        Assert.Equal(9, found.Count);
        Assert.Equal(["real_32", "real_31", "real_30", "real_34", "real_35", "real_36"], IDs(found));
        // Without accounts, somebody with the name of the player or of a present rival may be the same person with another game.
        servers.HasAccounts = false;
        var withoutAccounts = servers.Start();
        servers.HasAccounts = true;
        found = await Connect(withoutAccounts).FindPlayers(search with { Names = ["dora", "Ben"] });
        Assert.Equal(9, found.Count);
        Assert.Equal(["real_32", "real_30", "real_34", "real_35"], IDs(found));

        static IEnumerable<string> IDs(List<Fields> found) =>
            found.Select(static player => (string)player["999"]!).Where(static id => id.StartsWith("real"));
    }

    [ServerFact]
    public async Task A_database_of_the_first_server_keeps_its_players_and_gets_the_tables_of_a_new_one()
    {
        _ = servers.Address;
        using var steps = new StreamReader(typeof(Schema).Assembly.GetManifestResourceStream("steps.sql")!);
        var first = (await steps.ReadToEndAsync()).Split("-- step 2:")[0];
        await using var server = NpgsqlDataSource.Create(servers.Database);
        await using var older = await Make("older", first + """insert into users values ('ann', '{home,Acorn_1}', 1, '{"16":7}')""");
        await using var fresh = await Make("fresh", "");
        Assert.Equal("7", await Ask(older, "select fields->>'16' from sign_ins join records using (account) where name = 'Acorn_1'"));
        Assert.Equal(await Ask(fresh, Tables), await Ask(older, Tables));

        async Task<NpgsqlDataSource> Make(string name, string begin)
        {
            await Ask(server, $"create database {name}");
            var database = NpgsqlDataSource.Create($"{servers.Database};Database={name}");
            if (begin != "") await Ask(database, begin);
            await Schema.Apply(database, hasAccounts: true);
            return database;
        }

        static async Task<string?> Ask(NpgsqlDataSource database, string sql)
        {
            await using var command = database.CreateCommand(sql);
            return await command.ExecuteScalarAsync() as string;
        }
    }

    /// <summary>Describes everything in a database but the column `league.began`, which no server reads: only older databases have it.</summary>
    const string Tables = """
        select string_agg(line, E'\n' order by line) from (
            select concat_ws(' ', attrelid::regclass, attname, format_type(atttypid, atttypmod), attnotnull, attcompression,
                    pg_get_expr(adbin, adrelid))
                from pg_attribute join pg_class on pg_class.oid = attrelid left join pg_attrdef on (adrelid, adnum) = (attrelid, attnum)
                where relnamespace = 'public'::regnamespace and attnum > 0 and not attisdropped and attname <> 'began'
            union all select indexdef from pg_indexes where schemaname = 'public'
            union all select viewname || definition from pg_views where schemaname = 'public'
            union all select pg_get_functiondef(oid) from pg_proc where pronamespace = 'public'::regnamespace
            union all select pg_get_statisticsobjdef(oid) from pg_statistic_ext
        ) things(line)
        """;

    /// <summary>Anybody can invent players without an account.</summary>
    [ServerFact]
    public async Task Where_players_can_have_an_account_others_find_nobody_without_one()
    {
        for (var i = 0; i < 4; i++) await Connect().Write("league", $"stranger_{i}", League($"stranger_{i}", 60 + i, $"Stranger {i}"));
        var found = await Connect().FindPlayers(new("me", 60, 0, 9, 9)
        {
            SeenIn = [PlayerSearch.KeyOf(DateTime.UtcNow), PlayerSearch.KeyOf(DateTime.UtcNow.AddMinutes(-10))],
        });
        Assert.DoesNotContain(found, static player => ((string)player["999"]!).StartsWith("stranger"));
    }

    [ServerFact]
    public async Task An_account_has_one_place_in_a_contest_whatever_IDs_it_uses()
    {
        const int Level = 68;
        foreach (var (days, id, isFound) in new[] { (0, "twice_1", true), (1, "twice_2", false), (9, "twice_1", false), (21, "twice_1", true) })
        {
            var now = DateTime.UtcNow.AddDays(days);
            var address = servers.Start(now: now);
            await (await SignIn("twila", address: address)).Write("league", id, League(id, Level, "Twila"));
            var found = await Connect(address).FindPlayers(new("me", Level, 0, 9, 0) { SeenIn = [PlayerSearch.KeyOf(now)] });
            Assert.Equal(isFound, found.Exists(player => player["999"] is string there && there == id));
        }
    }

    /// <summary>Most friends don't play every day, but a stranger's program can.</summary>
    [ServerFact]
    public async Task Nobody_hides_a_player_by_taking_the_same_name()
    {
        var tomorrow = DateTime.UtcNow.AddDays(1);
        var later = servers.Start(now: tomorrow);
        await (await SignIn("june")).Write("league", "friend_1", League("friend_1", 65, "Junius 7"));
        foreach (var address in (string[])[servers.Address, later])
            await (await SignIn("eve", address: address)).Write("league", "twin_1", League("twin_1", 60, "Junius 7"));
        var found = await Connect(later).FindPlayers(new("me", 60, 0, 9, 9) { SeenIn = [PlayerSearch.KeyOf(tomorrow)], Names = ["Me"] });
        Assert.Contains(found, static player => player["999"] is "friend_1");
    }

    /// <summary>A player is only left out after a report from their own game.
    /// Newcomers may claim any level: they get the places that are free.</summary>
    [ServerFact]
    public async Task Rankings_leave_out_cheaters_and_show_newcomers_in_free_places()
    {
        var best = await SignIn("pia");
        await best.Write("league", "best_1", Best("best_1", 5));
        await Connect().Write("black_list_user", "best_1", new() { ["0"] = "best_1" });
        var cheat = await SignIn("max");
        await cheat.Write("league", "cheat_1", Best("cheat_1", 4));
        await cheat.Write("black_list_user", "cheat_1", new() { ["0"] = "cheat_1" });
        // This player claims to have won all levels before `best_1`, but the server has not seen that.
        var newcomer = await SignIn("una");
        await newcomer.Write("league", "new_1", Best("new_1", 3));
        await (await SignIn("nia")).Write("league", "new_2", new(League("new_2", 30)) { ["18"] = "IT" });
        await (await SignIn("kim")).Write("league", "best_2", new(Best("best_2", 6)) { ["18"] = "ES", ["21"] = 3 });

        Assert.Equal(["best_1 new_1 best_2 new_2", "best_1 new_1 new_2", "best_2"], [await List("world"), await List("it"), await List("es")]);
        // The ranking names the animal that each player has chosen.
        var inSpain = (List<object?>)(await newcomer.Read("global_ranking", ["top_one_hundred_es_users"]))[0]["users"]!;
        Assert.Equal(3L, inSpain.Cast<Fields>().Single(static player => player["999"] is "best_2")["21"]);

        await using var database = NpgsqlDataSource.Create(servers.Database);
        Assert.Equal(["best_2"], await FindBest(RankingPlaces.Region));
        // Ninety-nine more players who have been here for long leave no place for newcomers with high levels.
        await using var others = database.CreateCommand("""
            insert into league (id, owners, fields, is_ranked) select 'old_' || i, array['old_' || i],
                jsonb_build_object('999', 'old_' || i, '3', 40, '12', 0, '17', i, '18', 'IT'), true from generate_series(1, 99) i
            """);
        await others.ExecuteNonQueryAsync();
        Assert.Equal(["new_2"], await FindBest("it"));

        async Task<string> List(string place) => string.Join(' ',
            ((List<object?>)(await newcomer.Read("global_ranking", [$"top_one_hundred_{place}_users"]))[0]["users"]!)
                .Select(static player => ((Fields)player!).GetValueOrDefault("999") as string ?? "").Where(IsOneOfThese));
        async Task<IEnumerable<string>> FindBest(string place) => (await new Documents(database).FindBest(place, ["it"]))
            .Select(static player => CloudJson.ReadFields(player).GetValueOrDefault("999") as string ?? "").Where(IsOneOfThese);
        static bool IsOneOfThese(string id) => id is not "" && id[..^1] is "best_" or "cheat_" or "new_";
        static Fields Best(string id, long since) => new(League(id, 121)) { ["12"] = 10, ["15"] = 2, ["17"] = since, ["18"] = "IT" };
    }

    /// <summary>Friends may play on different evenings. Players who are here now come first.</summary>
    [ServerFact]
    public async Task Players_of_the_last_days_are_found_if_few_play_now()
    {
        const int Level = 90;
        foreach (var days in (int[])[2, 5])
            await (await SignIn($"bramble{days}", address: servers.Start(now: DateTime.UtcNow.AddDays(-days))))
                .Write("league", $"days_{days}", League($"days_{days}", Level + days, $"Bramble {days}"));
        await (await SignIn("bramble0")).Write("league", "days_0", League("days_0", Level + 9));
        Assert.Equal("days_0 days_2", await Find(3, 9));
        Assert.Equal("days_0 days_2 days_5", await Find(7, 9));
        Assert.Equal("days_0", await Find(7, 1));

        async Task<string> Find(int days, int upper) => string.Join(' ', (await Connect().FindPlayers(new("me", Level, 0, upper, 0)
        {
            SeenIn = [PlayerSearch.KeyOf(DateTime.UtcNow), PlayerSearch.KeyOf(DateTime.UtcNow.AddMinutes(-10))], Days = days,
        })).Select(static player => (string)player["999"]!).Where(static id => id.StartsWith("days")).Order());
    }

    [ServerFact]
    public async Task A_ranking_is_read_again_after_a_minute()
    {
        _ = servers.Address;
        await using var database = NpgsqlDataSource.Create(servers.Database);
        var (ranking, now) = (new Ranking(new(database), new([""], 120) { Places = new(["FR"]) }), DateTime.UtcNow);
        const string Place = "top_one_hundred_fr_users";
        Assert.DoesNotContain("zoe_1", await ranking.Read(Place, now));
        await (await SignIn("zoe")).Write("league", "zoe_1", new(League("zoe_1", 20)) { ["18"] = "FR" });
        Assert.DoesNotContain("zoe_1", await ranking.Read(Place, now.AddSeconds(50)));
        Assert.Contains("zoe_1", await ranking.Read(Place, now.AddSeconds(70)));
    }

    /// <summary>`time`: end of a league, here or in Nepal, or of an arena. The player goes on winning after it.</summary>
    [ServerTheory]
    [InlineData("2027-03-07 12:00")]
    [InlineData("2027-03-07 06:15")]
    [InlineData("2027-03-09 08:00")]
    public async Task Wins_after_the_end_of_a_contest_do_not_count_for_it(string time)
    {
        var end = DateTime.Parse(time, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal);
        _ = servers.Address;
        await using var database = NpgsqlDataSource.Create(servers.Database);
        var (documents, id) = (new Documents(database), $"winner_{end.Ticks}");
        await documents.Owns(new(id), id);
        foreach (var (minutes, score) in ((int, int)[])[(-600, 1), (-10, 2), (10, 3), (600, 4), (20_000, 5)])
        {
            var now = end.AddMinutes(minutes);
            await documents.WriteLeague(id, new(id), new(League(id, 50)) { ["4"] = (long)score, ["6"] = now.Ticks }, false);
        }
        Assert.Equal((2L, 5L), (await Read(end), await Read(end.AddDays(30))));
        Assert.Empty(await documents.ReadLeague([id], end.AddDays(-1)));

        async Task<object?> Read(DateTime until) => (await documents.ReadLeague([id], until))[id]["4"];
    }

    /// <summary>The player's computer writes while the player signs in, and the account takes over the ID.</summary>
    [ServerFact]
    public async Task An_ID_that_has_just_passed_to_an_account_brings_no_time_to_win()
    {
        _ = servers.Address;
        await using var database = NpgsqlDataSource.Create(servers.Database);
        var (documents, computer, now, id) = (new Documents(database), new Player("hurry"), DateTime.UtcNow, "hurry_1");
        foreach (var score in (long[])[0, 500_000])
        {
            await documents.Owns(computer, id);
            await documents.WriteLeague(id, computer, new(League(id, 50)) { ["4"] = score, ["6"] = now.Ticks }, false);
            await documents.DeleteEverything(computer.Owner);
            await documents.Owns(computer with { Account = new("hurry_account", "1") }, id);
        }
        await documents.WriteLeague(id, computer, new(League(id, 50)) { ["4"] = 1_000_000L, ["6"] = now.Ticks }, false);
        Assert.InRange((long)(await documents.ReadLeague([id], DateTime.MaxValue))[id]["4"]!, 0, 100);
    }

    /// <summary>Players with another version of the game may have another last level.</summary>
    [ServerFact]
    public async Task After_the_last_level_players_meet_others_in_the_arena_who_have_won_all()
    {
        var began = DateTime.UtcNow.AddHours(-1).Ticks;
        foreach (var (name, arena, hasWonAll) in new[]
                 { ("done_1", began, true), ("done_2", began, true), ("done_3", began + 1, true), ("done_4", began, false) })
        {
            var player = await SignIn(name);
            // Only players with a trophy are found.
            for (var rounds = 0; rounds < 2; rounds++)
                await player.Write("league", name, new(League(name, 100, name.Replace('_', ' ')))
                {
                    ["10"] = arena, ["12"] = 5 * rounds, ["15"] = rounds, ["16"] = hasWonAll,
                });
        }
        var found = await Connect().FindPlayers(new("done_1", 101, 4, 4, 0) { Cycle = began, IsLastLevel = true });
        Assert.Equal(["done_2"], found.Select(static player => (string)player["999"]!));
    }

    /// <summary>docs/server.md tells operators these statements.</summary>
    [ServerFact]
    public async Task A_player_stays_renamed_or_hidden_after_writing_again()
    {
        const int Level = 93;
        var (renamed, hidden) = (await SignIn("rita"), await SignIn("hugo"));
        await WriteBoth();
        await using var database = NpgsqlDataSource.Create(servers.Database);
        await using var change = database.CreateCommand("""
            insert into moderation select id, 'Fern' from players where fields->>'7' = 'Thistle 1';
            insert into moderation select id from players where fields->>'7' = 'Thistle 2'
            """);
        await change.ExecuteNonQueryAsync();
        await WriteBoth();
        Assert.Equal("Fern", Assert.Single(await Connect().Read("league", ["renamed", "hidden"]))["7"]);
        var found = await Connect().FindPlayers(new("me", Level, 0, 9, 0) { SeenIn = [PlayerSearch.KeyOf(DateTime.UtcNow)], Days = 1 });
        Assert.Equal(["Fern"], found.Where(static player => player["3"] is (long)Level).Select(static player => player["7"]));
        // Another ID changes nothing, even if the first document was deleted.
        await renamed.DeleteEverything();
        await renamed.Write("league", "renamed_2", League("renamed_2", Level, "Thistle 1"));
        Assert.Equal("Fern", Assert.Single(await Connect().Read("league", ["renamed_2"]))["7"]);
        // The same holds for a document from before the sign-in.
        var computer = Connect();
        await computer.Write("league", "renamed_3", League("renamed_3", Level, "Thistle 1"));
        computer.AccountPass = (await computer.SignIn("Acorn", servers.Prove("rita", computer)))!.Pass;
        await computer.Write("league", "renamed_3", League("renamed_3", Level, "Thistle 1"));
        Assert.Equal("Fern", Assert.Single(await Connect().Read("league", ["renamed_3"]))["7"]);

        async Task WriteBoth()
        {
            await renamed.Write("league", "renamed", League("renamed", Level, "Thistle 1"));
            await hidden.Write("league", "hidden", League("hidden", Level, "Thistle 2"));
        }
    }

    // ---- trouble

    [ServerFact]
    public async Task Nothing_is_lost_when_servers_are_killed_and_the_database_restarts()
    {
        var writer = await SignIn("ivy");
        await Save(writer, new() { ["16"] = 0 });
        var address = servers.Start();
        var through = Connect(address, _passes[writer]);
        through.AccountPass = writer.AccountPass;
        var level = 0;
        var writing = Task.Run(async () =>
        {
            while (level < 40)
            {
                try
                {
                    await Save(through, new() { ["16"] = level + 1 });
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
        await writing.WaitAsync(_patience);
        Assert.Equal(40L, (await Find(writer))!["16"]);
    }
}
