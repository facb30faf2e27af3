global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using System.Text.Json;
using Fernwick;
using Fernwick.CloudServer;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Npgsql;

// Sizes of requests. Answers are about as large.
const int MostBytes = 64 << 10, MostBytesOfRecord = 1 << 20, MostBytesOfFile = 8 << 20;

// Seconds that a game waits for an answer: enough for the largest record on a slow line. The server gives up answers that take longer.
const int SecondsForAnswer = 20;

// Bytes of an unread answer that the operating system buffers. The server's own limits don't count them.
const int BytesOfSystem = 16 << 10;

var builder = WebApplication.CreateSlimBuilder(args);
var settings = new Settings(builder.Configuration);
if (settings.Faults.Count > 0)
{
    foreach (var fault in settings.Faults) Console.Error.WriteLine(fault);
    return 1;
}
builder.Logging.AddFilter("Microsoft.AspNetCore", LogLevel.Warning);
builder.WebHost.ConfigureKestrel(static server =>
{
    server.AddServerHeader = false;
    server.Limits.MaxRequestBodySize = MostBytes;
    server.Limits.MinResponseDataRate = new(MostBytesOfRecord / SecondsForAnswer, gracePeriod: TimeSpan.FromSeconds(SecondsForAnswer));
    // Games end an unused connection after a minute.
    server.Limits.KeepAliveTimeout = TimeSpan.FromSeconds(70);
});
builder.WebHost.UseSockets(static sockets => sockets.CreateBoundListenSocket = static place =>
{
    var socket = SocketTransportOptions.CreateDefaultBoundListenSocket(place);
    socket.SendBufferSize = BytesOfSystem;
    return socket;
});
builder.Services.ConfigureHttpJsonOptions(static json =>
{
    json.SerializerOptions.RespectNullableAnnotations = json.SerializerOptions.RespectRequiredConstructorParameters = true;
});
await using var database = NpgsqlDataSource.Create(settings.Database);
var documents = new Documents(database);
var rules = new LeagueRules(settings.LastLevel);
var (limits, memory) = (new Limits(settings.RequestsASecond, documents), new MemoryLimits());
var (files, ahead, providers) = (settings.Files, settings.ClockAhead, settings.Providers);
builder.Services.AddHostedService(_ => limits);
builder.Services.AddHostedService(services => new Housekeeping(documents, files, services.GetRequiredService<ILogger<Housekeeping>>()));

var app = builder.Build();
var troubles = new Troubles(app.Logger);
if (await Prepare() is not { } key) return 1;
var (passes, accounts) = (new Passes(key, providers), new Accounts(documents, new(documents), new(key), limits));

await using var health = new Health(settings.Database);
var others = new OtherPlayers(documents, rules, Now);

app.Use(Answer);
app.Use(async (context, next) =>
{
    if (context.Request.Headers.Authorization is [{ } line] && line.StartsWith("Bearer ", StringComparison.Ordinal))
        context.Features.Set(await passes.Read(line[7..]));
    await next(context);
});
app.Use(Limit);
app.Use(accounts.Join);
app.Use(LimitMemory);

// ---- for everybody

health.Map(app);
new Newcomers(key, passes.Write, limits).Map(app);
app.MapGet("/time", () => Now().Ticks);
app.MapGet("/providers", () => providers);
app.MapPost("/sign-in", (HttpContext context, Player? known) =>
{
    var address = context.Connection.RemoteIpAddress;
    if (known is null) limits.CountNewcomer(address);
    return Results.Ok(new { Pass = passes.Write(known?.Computer ?? $"{Guid.NewGuid():N}"), Address = Limits.Simplify(address)?.ToString() });
});

// ---- for players

var players = app.MapGroup("").AddEndpointFilter(static async (context, next) =>
    context.HttpContext.Features.Get<Player>() is null ? Results.Unauthorized() : await next(context));
others.Map(players);
players.MapDelete("/everything", (Player player) => Forget(player, player.Computer));
accounts.Map(players, passes, player => Forget(player, player.Account!.Account));
Support.Map(players, new(documents), settings.SupportKey);

// ---- files

players.MapPut("/files/{**path}", async (HttpContext context, Player player, string path) =>
{
    if (context.Request.ContentLength > MostBytesOfFile) throw new Refusal("This file is too large.", StatusCodes.Status413PayloadTooLarge);
    context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBytesOfFile;
    try
    {
        var bytes = SentFiles.Measure(context.Request.ContentLength ?? MostBytesOfFile);
        if (!limits.AllowsFile(context.Connection.RemoteIpAddress, bytes)) throw Limits.Refusal;
        await SentFiles.Keep(FolderOf(player), path, context.Request.Body, context.RequestAborted);
    }
    catch (ArgumentException e)
    {
        throw new Refusal(e.Message);
    }
});

try
{
    await app.RunAsync();
    return 0;
}
catch (IOException e) when (e.InnerException is Microsoft.AspNetCore.Connections.AddressInUseException)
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
            return await Schema.Apply(database);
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

// Refuses requests of senders over their limit, so that they can't slow down the server for others.
async Task Limit(HttpContext context, RequestDelegate next)
{
    if (context.Request.Path.Value is not ("/alive" or "/ready")
        && !limits.Allows(context.Features.Get<Player>(), context.Connection.RemoteIpAddress)) throw Limits.Refusal;
    await next(context);
}

// Counts the memory of players' requests until their answers are read. Requests without a pass stay small.
async Task LimitMemory(HttpContext context, RequestDelegate next)
{
    var player = context.Features.Get<Player>();
    var isAboutRecord = player is not null && context.Request.Path.StartsWithSegments("/account");
    if (isAboutRecord) context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBytesOfRecord;
    using var taken = player is null
        ? null : memory.Take(player.Owner, Limits.NameOf(context.Connection.RemoteIpAddress), isAboutRecord ? MostBytesOfRecord : MostBytes);
    await next(context);
}

// Turns exceptions into answers. The sender is told what is wrong with a request; all else is an error of the server, and logged.
async Task Answer(HttpContext context, RequestDelegate next)
{
    try
    {
        await next(context);
    }
    catch (Exception e) when (!context.Response.HasStarted)
    {
        (context.Response.StatusCode, var reason) = e switch
        {
            Refusal refusal => (refusal.Status, refusal.Message),
            BadHttpRequestException bad => (bad.StatusCode, bad.Message),
            JsonException or PostgresException { SqlState: ['2', '2', ..] or ['5', '4', ..] } =>
                (StatusCodes.Status400BadRequest, "This can't be read."),
            OperationCanceledException => (StatusCodes.Status408RequestTimeout, ""),
            _ => (StatusCodes.Status503ServiceUnavailable, ""),
        };
        if (context.Response.StatusCode == StatusCodes.Status503ServiceUnavailable) troubles.Note(context.Request, e);
        await context.Response.WriteAsync(reason, context.RequestAborted);
    }
}
