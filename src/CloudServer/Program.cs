global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using Fernwick;
using Fernwick.CloudServer;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.AspNetCore.Mvc;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Npgsql;

// The server has no file of settings. Waiting for changes of one fails if other programs wait for too many.
var builder = WebApplication.CreateSlimBuilder([.. args, "--hostBuilder:reloadConfigOnChange=false"]);
var settings = new Settings(builder.Configuration);
if (settings.Faults.Count > 0)
{
    foreach (var fault in settings.Faults) Console.Error.WriteLine(fault);
    return 1;
}
// Kestrel warns of each connection that ends in the middle of a request.
builder.Logging.AddFilter("Microsoft.AspNetCore", LogLevel.Warning).AddFilter("Microsoft.AspNetCore.Server.Kestrel", LogLevel.Error);
builder.WebHost.ConfigureKestrel(static server =>
{
    server.AddServerHeader = false;
    var limits = server.Limits;
    limits.MaxRequestHeadersTotalSize = 8 << 10;
    // Thousands of names in an address would take forty times their length of memory.
    limits.MaxRequestLineSize = 1 << 10;
    limits.RequestHeadersTimeout = Requests.PatienceWithStranger;
    limits.MaxRequestBodySize = Requests.Most;
    limits.MinRequestBodyDataRate = limits.MinResponseDataRate =
        new(Requests.MostOfRecord / Requests.Patience.TotalSeconds, gracePeriod: Requests.Patience);
    // Games end an unused connection after a minute.
    limits.KeepAliveTimeout = TimeSpan.FromSeconds(70);
    // Each connection brings one request at a time.
    server.ConfigureEndpointDefaults(static endpoint => endpoint.Protocols = HttpProtocols.Http1);
});
builder.WebHost.UseSockets(static sockets =>
{
    // A connection that finds no place in this queue comes a second later.
    sockets.Backlog = 4096;
    sockets.MaxReadBufferSize = sockets.MaxWriteBufferSize = Connections.Buffered;
    sockets.CreateBoundListenSocket = static place =>
    {
        var socket = SocketTransportOptions.CreateDefaultBoundListenSocket(place);
        socket.ReceiveBufferSize = socket.SendBufferSize = Connections.Buffered;
        return socket;
    };
});
// When the server ends, slow senders get this long to finish.
builder.Services.Configure<HostOptions>(static host => host.ShutdownTimeout = TimeSpan.FromSeconds(3));
builder.Services.ConfigureHttpJsonOptions(static json =>
{
    json.SerializerOptions.RespectNullableAnnotations = json.SerializerOptions.RespectRequiredConstructorParameters = true;
});
await using var database = NpgsqlDataSource.Create(settings.Database);
var documents = new Documents(database);
var rules = new LeagueRules(settings.LastLevel);
var (files, ahead, providers) = (settings.Files, settings.ClockAhead, settings.Providers);
// ./serve reaches its database by a socket in the database's own folder.
var socket = settings.Database.Host ?? "";
var disk = new DiskSpace(files, File.Exists(Path.Combine(socket, "PG_VERSION")) ? socket : files, settings.MegabytesOfFiles << 20);
builder.Services.AddSingleton(settings).AddSingleton<Troubles>().AddSingleton<IConnectionListenerFactory, Connections>();
builder.Services.AddHostedService(services => new Housekeeping(documents, disk, services.GetRequiredService<ILogger<Housekeeping>>()));

var app = builder.Build();
var troubles = app.Services.GetRequiredService<Troubles>();
var limits = new Limits(settings.Database.MaxPoolSize, settings.PlayersOfAddress, disk, troubles);
if (await Prepare() is not { } key) return 1;
var (passes, accounts) = (new Passes(key), new Accounts(documents, new(documents), new(key), limits));

await using var health = new Health(settings.Database);
var others = new OtherPlayers(documents, rules, limits, hasAccounts: providers.Count > 0, Now);
if (providers.Count > 0 && settings.Addresses.Count == 0 && settings.IsBehindWebServer)
    app.Logger.LogWarning("Players can't sign in: name the addresses that you give out in the setting Addresses.");

// A web server on this machine tells for whom it asks. Anybody else could tell anything.
app.UseForwardedHeaders(new() { ForwardedHeaders = ForwardedHeaders.XForwardedFor });
app.Use(new Failures(troubles).Answer);
app.Use(async (context, next) =>
{
    if (context.Request.Headers.Authorization is [{ } line] && line.StartsWith("Bearer ", StringComparison.Ordinal))
        context.Features.Set(await passes.Read(line[7..]));
    await next(context);
});
app.Use(new Requests(limits).Serve);
app.Use(accounts.Join);

// ---- for everybody

health.Map(app);
new Newcomers(key, passes).Map(app);
app.MapGet("/time", () => Now().Ticks);
app.MapGet("/providers", () => providers);

// ---- for players

var players = app.MapGroup("").WithMetadata(new Requests.ForPlayers());
others.Map(players);
players.MapDelete("/everything", (Player player) => Forget(player, player.Computer));
accounts.Map(players, new(providers, settings.Addresses), player => Forget(player, player.Account!.Account));
Support.Map(players, new(documents), settings.SupportKey);

// ---- files

players.MapPut("/files/{**path}", async (HttpContext context, Player player, string path) =>
{
    var bytes = SentFiles.Measure(context.Request.ContentLength ?? Requests.MostOfFile);
    limits.CountFile(Sender.Of(context), bytes);
    Requests.EndTurn(context);
    try
    {
        await SentFiles.Keep(FolderOf(player), path, context.Request.Body, context.RequestAborted);
    }
    catch (ArgumentException e)
    {
        throw new Refusal(e.Message);
    }
}).WithMetadata(new RequestSizeLimitAttribute(Requests.MostOfFile));

try
{
    await app.RunAsync();
    return 0;
}
catch (IOException e) when (e.InnerException is AddressInUseException)
{
    Console.Error.WriteLine($"The port is taken by another program: {e.InnerException.Message}");
    return 1;
}

// Returns the time that all contests use. `ClockAhead` can shift it.
DateTime Now() => DateTime.UtcNow + ahead;

string FolderOf(Player player) => Path.Combine(files, player.Owner);

async Task Forget(Player player, string owner)
{
    await documents.DeleteEverything(owner);
    // Delete the account's files from all its computers, and those that this computer has sent without the account.
    foreach (var sender in (string[])[owner, player.Computer]) SentFiles.Forget(Path.Combine(files, sender));
}

// Returns the key that signs passes, or null if the database refuses this server. Waits for a database that starts later.
async Task<byte[]?> Prepare()
{
    for (var tries = 0; ; tries++)
    {
        try
        {
            return await Schema.Apply(database, providers.Count > 0);
        }
        catch (PostgresException e) when (e.SqlState is ['2', '8', ..] or PostgresErrorCodes.InvalidCatalogName)
        {
            Console.Error.WriteLine($"The database refuses this server: {e.MessageText}");
            return null;
        }
        catch (NpgsqlException e) when (e is not PostgresException { IsTransient: false })
        {
            if (tries % 60 == 10) app.Logger.LogWarning("The database can't be reached yet: {Reason}", e.Message);
            await Task.Delay(500);
        }
    }
}
