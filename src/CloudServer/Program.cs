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
var settings = builder.Configuration;
var requestsASecond = settings.GetValue("RequestsASecond", 20);
builder.Logging.AddFilter("Microsoft.AspNetCore", LogLevel.Warning);
builder.WebHost.ConfigureKestrel(static server =>
{
    server.AddServerHeader = false;
    server.Limits.MaxRequestBodySize = MostBytes;
});
builder.Services.AddRateLimiter(limits =>
{
    limits.RejectionStatusCode = StatusCodes.Status429TooManyRequests;
    // Of a pass, or of an address for those who have none yet.
    limits.GlobalLimiter = PartitionedRateLimiter.Create<HttpContext, string>(context => RateLimitPartition.GetTokenBucketLimiter(
        context.Features.Get<Player>()?.Computer ?? $"{context.Connection.RemoteIpAddress}",
        _ => new() { TokenLimit = 3 * requestsASecond, TokensPerPeriod = requestsASecond, ReplenishmentPeriod = TimeSpan.FromSeconds(1) }));
});

var app = builder.Build();
await using var database = NpgsqlDataSource.Create(settings["Database"] ?? throw new InvalidOperationException("The setting Database is missing."));
var documents = new Documents(database);
var rules = new LeagueRules(settings.GetValue<int?>("LastLevel"));
var ranking = new Ranking(documents, rules.Crowd);
var providers = settings.GetSection("Accounts").GetChildren()
    .Select(static account => new AccountProvider(account.Key, account["Authority"] ?? "", account["Client"] ?? ""))
    .Where(static account => account is not { Authority: "" } and not { Client: "" }).ToList();
var passes = new Passes(await Prepare(), providers);
var files = settings["Files"] ?? Path.Combine(Path.GetTempPath(), "fernwick-files");
var ahead = settings.GetValue("ClockAhead", TimeSpan.Zero);

app.Use(Answer);
app.Use(async (context, next) =>
{
    if (context.Request.Headers.Authorization is [{ } line] && line.StartsWith("Bearer ", StringComparison.Ordinal))
        context.Features.Set(await passes.Read(line[7..]));
    await next(context);
});
app.UseRateLimiter();

// ---- for everybody

app.MapGet("/alive", async () =>
{
    await documents.Ping();
    return Results.Ok();
});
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

players.MapPost("/read/{collection}", async (Player player, string collection, string[] ids) => collection switch
{
    _ when ids.Length > 100 => Results.BadRequest(),
    "league" => List(await ReadLeague(ids)),
    "users" => List((await documents.FindRecords(player)).Where(found => ids.Contains(found.ID)).Select(static found => found.Fields)),
    "global_ranking" => List(await Task.WhenAll(ids.Select(id => ranking.Read(id, Now())))),
    _ => Results.StatusCode(StatusCodes.Status403Forbidden),
});
players.MapPut("/documents/{collection}/{id}", async (HttpContext context, Player player, string collection, string id, bool merge) =>
{
    var fields = await ReadFields(context);
    if (collection == "league" && fields is not null) fields = rules.Check(id, fields, Now());
    if (fields is null || !Documents.Has(collection) || id.Length > 200) return Results.BadRequest();
    return await documents.Write(collection, id, player, fields, merge) ? Results.Ok() : Results.StatusCode(StatusCodes.Status403Forbidden);
});
players.MapPost("/players", async (PlayerSearch search) =>
{
    if (search is { Lower: < 0 or > 100 } or { Upper: < 0 or > 100 } or { Enough: > 100 } or { SeenIn.Count: > 10 }) return Results.BadRequest();
    var (below, above) = await documents.FindPlayers(search);
    var lacking = search.Enough - below.Count - above.Count;
    if (lacking <= 0) return List([.. below, .. above]);
    var invented = rules.Crowd.Find(search, lacking, Now()).ToLookup(villager => (long)villager["3"]! < search.Level, CloudJson.Write);
    return List([.. below, .. invented[true], .. above, .. invented[false]]);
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
    var (key, shown) = (Encoding.UTF8.GetBytes(settings["SupportKey"] ?? ""), Encoding.UTF8.GetBytes(question.SupportKey));
    if (key.Length < 16 || !CryptographicOperations.FixedTimeEquals(key, shown)) return Results.StatusCode(StatusCodes.Status403Forbidden);
    return await documents.FindRecordOf(question.UserUID) is { } fields ? Results.Text(fields, "application/json") : Results.NotFound();
});

// ---- files

players.MapPut("/files/{**path}", async (HttpContext context, Player player, string path) =>
{
    context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBytesOfFile;
    await SentFiles.Keep(FolderOf(player), path, context.Request.Body, context.RequestAborted);
});

app.Run();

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
    return fields.AsSpan().Trim() is ['{', .., '}'] ? fields : null;
}

static IResult List(IEnumerable<string?> found) =>
    Results.Text($"[{string.Join(',', found.Where(static document => document is not null))}]", "application/json");

async Task<IEnumerable<string?>> ReadLeague(string[] ids)
{
    var known = (await documents.ReadLeague(ids)).ToDictionary();
    return ids.Select(id => known.GetValueOrDefault(id) ?? (rules.Crowd.Find(id, Now()) is { } villager ? CloudJson.Write(villager) : null));
}

// The database may start after its servers.
async Task<byte[]> Prepare()
{
    for (var tries = 0; ; tries++)
    {
        try
        {
            return await documents.Prepare();
        }
        catch (NpgsqlException e) when (e is not PostgresException { IsTransient: false })
        {
            if (tries % 60 == 10) app.Logger.LogWarning("The database can't be reached yet: {Reason}", e.Message);
            await Task.Delay(500);
        }
    }
}

// What a request is to blame for is no error of the server.
async Task Answer(HttpContext context, RequestDelegate next)
{
    try
    {
        await next(context);
    }
    catch (Exception e) when (!context.Response.HasStarted)
    {
        context.Response.StatusCode = e switch
        {
            BadHttpRequestException bad => bad.StatusCode,
            JsonException or PostgresException { SqlState: ['2', '2', ..] or ['5', '4', ..] } => StatusCodes.Status400BadRequest,
            OperationCanceledException => StatusCodes.Status408RequestTimeout,
            _ => StatusCodes.Status503ServiceUnavailable,
        };
        if (context.Response.StatusCode == StatusCodes.Status503ServiceUnavailable)
            app.Logger.LogError("{Method} {Path} failed: {Reason}", context.Request.Method, context.Request.Path, e.Message);
    }
}

sealed record SignIn(string? Provider, string? Proof);
sealed record SupportQuestion(string UserUID, string SupportKey);
