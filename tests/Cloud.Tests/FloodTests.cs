using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Fernwick.CloudServer;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Tokens;
using Npgsql;

namespace Fernwick;

/// <summary>Attackers take as much as they can of small servers. Meanwhile the others play on.</summary>
public sealed class FloodTests(CloudServers servers) : IClassFixture<CloudServers>, IDisposable
{
    /// <summary>The longest time that an answer may take. Without an attack it takes milliseconds, but a busy machine is slower.</summary>
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(10);

    readonly HttpClient _client = new() { Timeout = TimeSpan.FromMinutes(1) };
    readonly List<TcpClient> _lines = [];

    public void Dispose()
    {
        _client.Dispose();
        foreach (var line in _lines) line.Dispose();
    }

    /// <summary>`from`: address of the sender, as a web server on the same machine tells it.</summary>
    async Task<HttpStatusCode> Ask(string address, string path, string body, string? pass, string? from = null, HttpMethod? method = null)
    {
        using var request = new HttpRequestMessage(method ?? HttpMethod.Post, address + path);
        request.Content = new StringContent(body, Encoding.UTF8, "application/json");
        if (pass is not null) request.Headers.Authorization = new("Bearer", pass);
        if (from is not null) request.Headers.Add("X-Forwarded-For", from);
        using var answer = await _client.SendAsync(request);
        return answer.StatusCode;
    }

    /// <summary>Makes passes of the server. `days`: their age.</summary>
    async Task<string[]> MakePasses(int number, int days = 0)
    {
        _ = servers.Address;
        await using var database = NpgsqlDataSource.Create(servers.Database);
        var passes = new Passes(await Schema.Apply(database, hasAccounts: false));
        return [.. Enumerable.Range(0, number).Select(_ => passes.Write(new($"{Guid.NewGuid():N}") { Since = DateTime.UtcNow.AddDays(-days) }))];
    }

    /// <summary>Asserts that a friend with a pass of an earlier day gets answers.</summary>
    async Task AssertFriendPlays(string address)
    {
        var friend = (await MakePasses(1, days: 2))[0];
        for (var i = 0; i < 10; i++)
            Assert.Equal(HttpStatusCode.OK, await Ask(address, "/read/league", """["friend"]""", friend).WaitAsync(_patience));
    }

    /// <summary>Sends the text, and reads no answer.</summary>
    async Task Open(string address, string text)
    {
        var line = new TcpClient { ReceiveBufferSize = 4096 };
        _lines.Add(line);
        var place = new Uri(address);
        try
        {
            await line.ConnectAsync(place.Host, place.Port);
            await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(text)).AsTask().WaitAsync(TimeSpan.FromSeconds(1));
        }
        catch (Exception e) when (e is IOException or SocketException or TimeoutException)
        {
            // The server has closed the connection, or reads no more of it.
        }
    }

    [ServerFact]
    public async Task Connections_beyond_the_limit_of_open_files_shut_out_nobody()
    {
        var address = servers.Start(openFiles: 500);
        var question = $"GET /time HTTP/1.1\r\nHost: fair\r\nAuthorization: Bearer {(await MakePasses(1, days: 2))[0]}\r\n";
        await Open(address, $"{question}\r\n");
        using var friend = new StreamReader(_lines[0].GetStream());
        Assert.Contains("200 OK", await friend.ReadLineAsync());
        for (var i = 0; i < 1500; i++) await Open(address, "GET /ti");
        await AssertFriendPlays(address);

        // The friend's first connection is still open, too.
        await _lines[0].GetStream().WriteAsync(Encoding.ASCII.GetBytes($"{question}Connection: close\r\n\r\n"));
        Assert.Contains("200 OK", await friend.ReadToEndAsync().WaitAsync(_patience));
        Assert.Contains("the last one for 127.0.0.1", servers.Log);
    }

    /// <summary>The server gets long questions, half ones, and questions whose long answers nobody reads.</summary>
    [ServerFact]
    public async Task Senders_who_fill_the_memory_shut_out_nobody()
    {
        var address = servers.Start(megabytes: 256);
        using var cloud = new RemoteCloud(new(address), "", static _ => { });
        await cloud.SignIn();
        cloud.AccountPass = (await cloud.SignIn("Acorn", servers.Prove("mia", cloud)))!.Pass;
        var there = await cloud.Ask(new(AccountDeed.Meet, cloud.AccountPass, 0));
        await cloud.Ask(new(AccountDeed.Meet, cloud.AccountPass, 0) { Stamp = there.Stamp, Record = new() { ["90"] = new string('x', 1_000_000) } });

        var account = cloud.AccountPass.Split(':')[1];
        var (plain, large) = (Describe("1"), Describe(new string('<', 1_000_000)));
        foreach (var pass in await MakePasses(30))
            foreach (var sent in (string[])[plain, plain, plain, large, large, large[..900_000], large[..900_000]])
                _ = Open(address, $"POST /account/Meet HTTP/1.1\r\nHost: fair\r\nAuthorization: Bearer {pass}\r\nAccount: {account}\r\n"
                    + $"Content-Type: application/json\r\nContent-Length: {(sent == plain ? plain : large).Length}\r\n\r\n{sent}");
        await Task.Delay(TimeSpan.FromSeconds(2));
        await AssertFriendPlays(address);
        Assert.DoesNotContain("OutOfMemory", servers.Log);

        static string Describe(string question) => $$"""{"question":"{{question}}","life":0,"stamp":"","isSure":false}""";
    }

    /// <summary>All computers of a school, for example, have the same address.</summary>
    [ServerFact]
    public async Task Players_who_ask_without_a_pause_shut_out_nobody_at_their_address()
    {
        var (address, isOver) = (servers.Start(), false);
        var search = $$"""{"me":"x","level":50,"lower":40,"upper":40,"enough":40,"seenIn":["{{PlayerSearch.KeyOf(DateTime.UtcNow)}}"]}""";
        var flood = (await MakePasses(45)).SelectMany(pass => Enumerable.Range(0, 5).Select(async _ =>
        {
            while (!isOver) await Ask(address, "/players", search, pass);
        })).ToList();
        try
        {
            await AssertFriendPlays(address);
        }
        finally
        {
            isOver = true;
            await Task.WhenAll(flood);
        }
    }

    /// <summary>Passes cost nothing, so somebody may have kept hundreds since yesterday. At home, all friends are in one network.</summary>
    [Fact]
    public void Somebody_with_many_passes_holds_up_no_neighbour()
    {
        var folder = Path.GetTempPath();
        var limits = new Limits(20, 10, new DiskSpace(folder, folder, long.MaxValue), new(NullLogger<Troubles>.Instance));
        for (var i = 0; i < 100; i++) _ = limits.TakeTurn(Make(1, i), default);
        Assert.True(limits.TakeTurn(Make(9), default).IsCompleted);
        // A computer can take several addresses.
        for (var address = 1; address <= 4; address++)
            Assert.Throws<Refusal>(() =>
            {
                for (var i = 0; i < 1000; i++) limits.CountRecord(Make(address, i), null, 16 << 10);
            });
        limits.CountRecord(Make(9), null, 16 << 10);

        static Sender Make(int address, int pass = 0) => new(IPAddress.Parse($"192.168.1.{address}"), $"{pass}", IsOld: true);
    }

    /// <summary>With IPv6, many customers get a prefix of 48 bits, which has 65,536 networks.</summary>
    [ServerFact]
    public async Task Files_from_a_whole_network_leave_room_on_the_disk()
    {
        var (address, content) = (servers.Start(megabytesOfFiles: 5), new string('x', 1 << 20));
        var passes = await MakePasses(8);
        var answers = new List<HttpStatusCode>();
        for (var i = 0; i < passes.Length; i++)
            answers.Add(await Ask(address, $"/files/Log/{i}", content, passes[i], $"2001:db8:0:{i}::1", HttpMethod.Put));
        Assert.Equal([.. Enumerable.Repeat(HttpStatusCode.OK, 4), .. Enumerable.Repeat(HttpStatusCode.InsufficientStorage, 4)], answers);
        await AssertFriendPlays(address);

        // The oldest files go when the server tidies up: at its start, and then every hour.
        var sent = Directory.GetFiles(servers.Files, "Log*", SearchOption.AllDirectories).Order().ToArray();
        for (var i = 0; i < sent.Length; i++) File.SetLastWriteTimeUtc(sent[i], DateTime.UtcNow.AddDays(-10 * i));
        address = servers.Start(megabytesOfFiles: 5);
        var waited = Stopwatch.StartNew();
        while (!sent.Where(File.Exists).SequenceEqual(sent[..2]) && waited.Elapsed < _patience) await Task.Delay(50);
        Assert.Equal(sent[..2], sent.Where(File.Exists));
        Assert.Equal(HttpStatusCode.OK, await Ask(address, "/files/Log/new", content, passes[^1], method: HttpMethod.Put));
    }

    [ServerTheory]
    [InlineData("2001:db8:0:{0}::1")]
    [InlineData("198.51.100.{0}")]
    public async Task Others_meet_few_new_players_of_a_whole_network(string network)
    {
        // Four times as many as of one address.
        const int Most = 320;
        var (address, passes, met) = (servers.Start(), await MakePasses(400), 0);
        for (var i = 0; i < passes.Length; i++)
        {
            var id = $"new_{network.Length}_{i}";
            var document = $$"""{"999":"{{id}}","3":5,"7":"Bramble 7","12":0,"17":5}""";
            var from = string.Format(network, i % 200);
            if (await Ask(address, $"/documents/league/{id}", document, passes[i], from, HttpMethod.Put) == HttpStatusCode.OK) met++;
        }
        Assert.InRange(met, Most, Most + 10);
    }

    /// <summary>A sign-in brings a new pass each time. Older servers have made passes without a date.</summary>
    [Fact]
    public async Task A_new_pass_keeps_the_date_since_when_its_player_is_known()
    {
        var (key, since) = (new byte[32], new DateTime(2026, 3, 14, 12, 0, 0, DateTimeKind.Utc));
        var passes = new Passes(key);
        var known = await passes.Read(passes.Write(new("ann") { Since = since }));
        Assert.Equal(since, (await passes.Read(passes.Write(known!)))!.Since);
        var former = new JsonWebTokenHandler { SetDefaultTimesOnTokenCreation = false }.CreateToken(new SecurityTokenDescriptor
        {
            Subject = new([new("sub", "ben")]), SigningCredentials = new(new SymmetricSecurityKey(key), SecurityAlgorithms.HmacSha256),
        });
        Assert.Equal(("ben", DateTime.UnixEpoch), await passes.Read(former) is { } ben ? (ben.Computer, ben.Since) : default);
    }
}
