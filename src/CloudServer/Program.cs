global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Threading.RateLimiting;
using Fernwick;
using Fernwick.CloudServer;
using Microsoft.AspNetCore.Http.Features;
using Npgsql;

const int MostBytes = 1 << 20, MostBytesOfFile = 8 << 20;

var builder = WebApplication.CreateSlimBuilder(args);
var settings = new Settings(builder.Configuration);
if (settings.Faults.Count > 0)
{
    foreach (var fault in settings.Faults) Console.Error.WriteLine(fault);
    return 1;
}
builder.Logging.AddFilter("Microsoft.AspNetCore", LogLevel.Warning).AddFilter("Microsoft.Hosting.Lifetime", LogLevel.Information);
builder.WebHost.ConfigureKestrel(static server =>
{
    server.AddServerHeader = false;
    server.Limits.MaxRequestBodySize = MostBytes;
});
builder.Services.ConfigureHttpJsonOptions(static json =>
{
    json.SerializerOptions.RespectNullableAnnotations = json.SerializerOptions.RespectRequiredConstructorParameters = true;
});
await using var database = NpgsqlDataSource.Create(settings.Database);
var documents = new Documents(database);
var rules = new LeagueRules(settings.LastLevel);
var limits = new Limits(settings.RequestsASecond, documents);
var (files, ahead, providers) = (settings.Files, settings.ClockAhead, settings.Providers);
builder.Services.AddHostedService(_ => limits);
builder.Services.AddHostedService(services => new Housekeeping(documents, files, services.GetRequiredService<ILogger<Housekeeping>>()));

var app = builder.Build();
var troubles = new Troubles(app.Logger);
if (await Prepare() is not { } key) return 1;
var passes = new Passes(key, providers);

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

// ---- for everybody

health.Map(app);
new Newcomers(key, computer => passes.Write(new(computer, []))).Map(app);
app.MapGet("/time", () => Now().Ticks);
app.MapGet("/providers", () => providers);
app.MapPost("/sign-in", async (Player? known, SignIn request) =>
{
    var player = known ?? new($"{Guid.NewGuid():N}", []);
    if (request.Provider is null) return Pass(player);
    // One account of each provider: another takes its place.
    return await passes.FindAccount(request.Provider, request.Proof ?? "", player.Computer) is { } account
        ? Pass(player with { Accounts = [.. Without(player, request.Provider), account] }) : Results.StatusCode(StatusCodes.Status403Forbidden);
});

// ---- for players

var players = app.MapGroup("").AddEndpointFilter(static async (context, next) =>
    context.HttpContext.Features.Get<Player>() is null ? Results.Unauthorized() : await next(context));
players.MapPost("/sign-out", (Player player, SignIn request) => Pass(player with { Accounts = [.. Without(player, request.Provider)] }));

others.Map(players);
players.MapPost("/read/users", async (Player player, string[] ids) =>
    List((await documents.FindRecords(player)).Where(found => ids.Contains(found.ID)).Select(static found => found.Fields)));
players.MapPut("/documents/users/{id}", async (HttpContext context, Player player, string id, bool merge) =>
{
    if (await ReadFields(context) is not { } fields || id.Length > 200) return Results.BadRequest();
    return await documents.Write("users", id, player, fields, merge) ? Results.Ok() : Results.StatusCode(StatusCodes.Status403Forbidden);
});

// ---- for accounts

players.MapPost("/records", async (HttpContext context, Player player) =>
{
    if (await ReadFields(context) is not { } fields) return Results.BadRequest();
    if (player.Accounts.Length == 0) return Results.StatusCode(StatusCodes.Status403Forbidden);
    var id = $"{Guid.NewGuid():N}";
    await documents.Add(id, player, fields);
    return Results.Ok(id);
});
players.MapGet("/records", async (Player player) =>
{
    var records = (await documents.FindRecords(player)).Select(static found => $"{JsonSerializer.Serialize(found.ID)}:{found.Fields}");
    return Results.Text($"{{{string.Join(',', records)}}}", "application/json");
});
players.MapGet("/records/{id}", async (HttpContext context, Player player, string id, long after) =>
{
    if (await documents.FindRecord(id, player, after) is not { } found) return Results.StatusCode(StatusCodes.Status403Forbidden);
    context.Response.Headers["Version"] = $"{found.Version}";
    if (found.IsDeleted) return Results.StatusCode(StatusCodes.Status410Gone);
    return found.Fields is null ? Results.NoContent() : Results.Text(found.Fields, "application/json");
});
players.MapDelete("/everything", async (Player player) =>
{
    await documents.DeleteEverything(player);
    SentFiles.Forget(FolderOf(player));
});

// ---- for the support

players.MapPost("/support/record", async (SupportQuestion question) =>
{
    var (key, shown) = (Encoding.UTF8.GetBytes(settings.SupportKey), Encoding.UTF8.GetBytes(question.SupportKey));
    if (key.Length < 16 || !CryptographicOperations.FixedTimeEquals(key, shown)) return Results.StatusCode(StatusCodes.Status403Forbidden);
    return await documents.FindRecordOf(question.UserUID) is { } fields ? Results.Text(fields, "application/json") : Results.NotFound();
});

// ---- files

players.MapPut("/files/{**path}", async (HttpContext context, Player player, string path) =>
{
    if (context.Request.ContentLength > MostBytesOfFile) throw new Refusal("This file is too large.", StatusCodes.Status413PayloadTooLarge);
    if (!limits.AllowsFile(context.Connection.RemoteIpAddress, context.Request.ContentLength ?? MostBytesOfFile)) throw Limits.Refusal;
    context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBytesOfFile;
    try
    {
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

// The time of all contests.
DateTime Now() => DateTime.UtcNow + ahead;

string FolderOf(Player player) => Path.Combine(files, player.Computer);

IResult Pass(Player player) => Results.Ok(new { Pass = passes.Write(player), player.Accounts });

static IEnumerable<string> Without(Player player, string? provider) =>
    player.Accounts.Where(account => !account.StartsWith($"{provider}_", StringComparison.Ordinal));

// What the braces hold is for the database to check.
static async Task<string?> ReadFields(HttpContext context)
{
    using var reader = new StreamReader(context.Request.Body);
    var fields = await reader.ReadToEndAsync();
    using var json = JsonDocument.Parse(fields, new() { MaxDepth = 30 });
    return fields.AsSpan().Trim() is ['{', .., '}'] ? fields : null;
}

static IResult List(IEnumerable<string?> found) =>
    Results.Text($"[{string.Join(',', found.Where(static document => document is not null))}]", "application/json");

// The database may start after its servers.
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

// Nobody shuts others out: who asks for too much waits alone.
async Task Limit(HttpContext context, RequestDelegate next)
{
    var (player, address, path) = (context.Features.Get<Player>(), context.Connection.RemoteIpAddress, context.Request.Path.Value);
    if (path is not ("/alive" or "/ready") && !limits.Allows(player, address)
        || player is null && path is "/newcomer" or "/sign-in" && !limits.AllowsNewcomer(address)) throw Limits.Refusal;
    await next(context);
}

// What a request is to blame for is no error of the server, and is told to whoever sent it.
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
            JsonException or PostgresException { SqlState: ['2', '2', ..] or ['5', '4', ..] } => (StatusCodes.Status400BadRequest, "This can't be read."),
            OperationCanceledException => (StatusCodes.Status408RequestTimeout, ""),
            _ => (StatusCodes.Status503ServiceUnavailable, ""),
        };
        if (context.Response.StatusCode == StatusCodes.Status503ServiceUnavailable) troubles.Note(context.Request, e);
        await context.Response.WriteAsync(reason, context.RequestAborted);
    }
}

sealed record SignIn(string? Provider, string? Proof);
sealed record SupportQuestion(string UserUID, string SupportKey);
