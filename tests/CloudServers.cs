using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Security.Cryptography;
using System.Text;
using System.Web;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Tokens;

namespace Fernwick;

/// <summary>Starts a database and servers for tests, and a provider of accounts at which everybody may sign in under any name.</summary>
public sealed class CloudServers : IDisposable
{
    static readonly TimeSpan _patience = TimeSpan.FromMinutes(3);

    readonly string _folder = Directory.CreateTempSubdirectory("servers").FullName;
    readonly Dictionary<string, Process> _servers = [];
    readonly SignInProvider _provider = new();
    readonly int _playersOfAddress;
    readonly Lazy<string> _first;
    Process? _database;

    /// <summary>False for servers at which nobody can sign in. There, players meet any number of others without an account.</summary>
    public bool HasAccounts { get; set; } = true;

    /// <summary>False for servers at which players can only sign in with Beech.</summary>
    public bool HasAcorn { get; set; } = true;

    public CloudServers() : this(80) { }

    internal CloudServers(int playersOfAddress)
    {
        _playersOfAddress = playersOfAddress;
        _first = new(() => Start());
    }

    public const string SupportKey = "only the support knows this";

    /// <summary>True if this machine can run the database.</summary>
    public static bool CanRun { get; } = !OperatingSystem.IsWindows() && Finds();

    /// <summary>Address of the first server, which starts when a test asks for it.</summary>
    public string Address => _first.Value;

    public string Database => $"Host={_folder}/database;Username=postgres;Options=-c synchronous_commit=off";

    /// <summary>Folder of the files that games have sent.</summary>
    public string Files => Path.Combine(_folder, "files");
    public string Log { get; private set; } = "";

    static bool Finds()
    {
        using var search = Process.Start(DatabaseScript());
        search.WaitForExit();
        return search.ExitCode == 0;
    }

    Process StartDatabase()
    {
        // The database runs as a user of its own.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(_folder,
                UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute | UnixFileMode.GroupExecute | UnixFileMode.OtherExecute);
        var started = Process.Start(new ProcessStartInfo(DatabaseScript(), Path.Combine(_folder, "database")) { RedirectStandardError = true })!;
        started.ErrorDataReceived += (_, line) => Note(line.Data);
        started.BeginErrorReadLine();
        return started;
    }

    void Note(string? line)
    {
        if (line is not null) lock (_servers) Log += $"{line}\n";
    }

    /// <summary>Returns the script that runs the database, wherever the tests were built.</summary>
    static string DatabaseScript([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "../tools/postgres");

    /// <summary>Starts a server and returns its address. `now`: the time of the server's clock; null for that of this machine. `slash`: end of the
    /// provider's address. `openFiles` and `megabytes`: limits of files and connections, and of memory,
    /// so that little is enough to exhaust the server.</summary>
    public string Start(string? address = null, DateTime? now = null, string supportKey = SupportKey, string slash = "",
        int? openFiles = null, int? megabytes = null, int? megabytesOfFiles = null, string addresses = "")
    {
        _database ??= StartDatabase();
        var start = new ProcessStartInfo("sh",
            ["-c", $"{(openFiles is null ? "" : $"ulimit -n {openFiles} && ")}exec dotnet \"$@\"", "sh",
                Path.Combine(AppContext.BaseDirectory, "CloudServer.dll"), "--urls", address ?? $"http://127.0.0.1:{FreePort.Find()}"])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
            Environment =
            {
                ["Database"] = Database, ["Files"] = Files,
                ["SupportKey"] = supportKey, ["LastLevel"] = "120", ["Addresses"] = addresses,
                ["PlayersOfAddress"] = $"{_playersOfAddress}", ["MegabytesOfFiles"] = $"{megabytesOfFiles}",
                ["DOTNET_GCHeapHardLimit"] = megabytes is null ? null : $"{megabytes << 20:x}",
                ["ClockAhead"] = now is null ? null : $"{now - DateTime.UtcNow}",
                ["Accounts__Acorn__Authority"] = HasAccounts && HasAcorn ? _provider.Address + slash : "",
                ["Accounts__Beech__Authority"] = HasAccounts ? _provider.Address : "",
                ["Accounts__Acorn__Client"] = HasAccounts && HasAcorn ? SignInProvider.Client : "",
                ["Accounts__Beech__Client"] = HasAccounts ? SignInProvider.Client : "",
            },
        };
        var server = Process.Start(start)!;
        var listening = new TaskCompletionSource<string>();
        server.OutputDataReceived += (_, line) => Hear(line.Data);
        server.ErrorDataReceived += (_, line) => Hear(line.Data);
        server.BeginOutputReadLine();
        server.BeginErrorReadLine();
        if (!SpinWait.SpinUntil(() => listening.Task.IsCompleted || server.HasExited || _database.HasExited, _patience)
            || !listening.Task.IsCompleted)
        {
            End(server);
            throw new InvalidOperationException($"No server started.\n{Log}");
        }
        _servers[listening.Task.Result] = server;
        return listening.Task.Result;

        void Hear(string? line)
        {
            Note(line);
            if (line?.Split("Now listening on: ") is [_, var place]) listening.TrySetResult(place);
        }
    }

    public void Kill(string address)
    {
        _servers[address].Kill();
        _servers[address].WaitForExit();
    }

    public void RestartDatabase()
    {
        EndDatabase(_database!, "-INT");
        _database = StartDatabase();
    }

    static void EndDatabase(Process database, string how)
    {
        if (database.HasExited) return;
        Process.Start("kill", [how, $"{database.Id}"])!.WaitForExit();
        database.WaitForExit();
    }

    public void Dispose()
    {
        foreach (var server in _servers.Values) End(server);
        if (_database is not null) EndDatabase(_database, "-QUIT");
        _provider.Dispose();
        Directory.Delete(_folder, true);
    }

    static void End(Process process)
    {
        if (!process.HasExited) process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    /// <summary>Returns the provider's proof that somebody has signed in with this game. `address`: that of the server.</summary>
    public string Prove(string name, RemoteCloud cloud, Action<SecurityTokenDescriptor>? change = null, string? address = null) =>
        _provider.Prove(name, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{cloud.User}\n{address ?? cloud.Place}"))), change);

    /// <summary>Signs in like a browser, which the provider then sends to the address at which the game waits.</summary>
    public async Task SignInAs(string name, string page)
    {
        using var browser = new HttpClient { DefaultRequestHeaders = { { "Name", name } } };
        await browser.GetStringAsync(page);
    }
}

/// <summary>A provider of accounts (OpenID Connect) that asks for no password.</summary>
sealed class SignInProvider : IDisposable
{
    public const string Client = "the-game";

    readonly HttpListener _listener = new();
    readonly RsaSecurityKey _key = new(RSA.Create(2048)) { KeyId = "1" };
    readonly Dictionary<string, (string Name, string Nonce, string Challenge)> _codes = [];

    /// <summary>Last name that was signed in here. The browser remembers it, and uses it again unless the game asks for a new sign-in.</summary>
    string? _last;

    public string Address { get; }

    /// <summary>Name of the provider that answers, which a stranger's one can't choose.</summary>
    public string Issuer { get; init; }

    public SignInProvider()
    {
        var port = FreePort.Find();
        Issuer = Address = $"http://127.0.0.1:{port}";
        _listener.Prefixes.Add($"{Address}/");
        _listener.Start();
        _ = Serve();
    }

    public void Dispose() => _listener.Close();

    async Task Serve()
    {
        while (_listener.IsListening)
        {
            var context = await _listener.GetContextAsync();
            var asked = context.Request.QueryString;
            object? answer = null;
            switch (context.Request.Url!.AbsolutePath)
            {
                case "/.well-known/openid-configuration":
                    answer = new { issuer = Address, jwks_uri = $"{Address}/keys", authorization_endpoint = $"{Address}/authorize?policy=all",
                        token_endpoint = $"{Address}/token" };
                    break;
                case "/keys":
                    var numbers = _key.Rsa.ExportParameters(false);
                    answer = new { keys = new[] { new { kty = "RSA", use = "sig", kid = _key.KeyId, n = Base64UrlEncoder.Encode(numbers.Modulus),
                        e = Base64UrlEncoder.Encode(numbers.Exponent) } } };
                    break;
                case "/authorize":
                    var code = $"{Guid.NewGuid():N}";
                    if (_last is null || asked["prompt"] == "login") _last = context.Request.Headers["Name"]!;
                    _codes[code] = (_last, asked["nonce"]!, asked["code_challenge"]!);
                    context.Response.Redirect($"{asked["redirect_uri"]}?code={code}&state={asked["state"]}&iss={Uri.EscapeDataString(Issuer)}");
                    break;
                case "/token":
                    var form = HttpUtility.ParseQueryString(await new StreamReader(context.Request.InputStream).ReadToEndAsync());
                    _codes.Remove(form["code"]!, out var login);
                    if (Base64UrlEncoder.Encode(SHA256.HashData(Encoding.ASCII.GetBytes(form["code_verifier"]!))) == login.Challenge)
                        answer = new { id_token = Prove(login.Name, login.Nonce) };
                    else context.Response.StatusCode = 400;
                    break;
            }
            if (answer is not null) await context.Response.OutputStream.WriteAsync(System.Text.Json.JsonSerializer.SerializeToUtf8Bytes(answer));
            context.Response.Close();
        }
    }

    public string Prove(string name, string nonce, Action<SecurityTokenDescriptor>? change = null)
    {
        var descriptor = new SecurityTokenDescriptor
        {
            Issuer = Address, Audience = Client, Expires = DateTime.UtcNow.AddMinutes(5),
            Claims = new Dictionary<string, object> { ["sub"] = name, ["nonce"] = nonce, ["jti"] = $"{Guid.NewGuid():N}" },
            SigningCredentials = new(_key, SecurityAlgorithms.RsaSha256),
        };
        change?.Invoke(descriptor);
        return new JsonWebTokenHandler { SetDefaultTimesOnTokenCreation = false }.CreateToken(descriptor);
    }
}

static class FreePort
{
    /// <summary>Systems give outgoing connections ports above these. A port from there could be taken again before its server starts.</summary>
    public static int Find()
    {
        while (true)
        {
            var port = Random.Shared.Next(10_000, 32_000);
            using var socket = new TcpListener(IPAddress.Loopback, port);
            try
            {
                socket.Start();
                return port;
            }
            catch (SocketException e) when (e.SocketErrorCode == SocketError.AddressAlreadyInUse) { }
        }
    }
}
