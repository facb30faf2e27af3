global using Fields = System.Collections.Generic.Dictionary<string, object?>;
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
var key = await Prepare();
var (passes, accounts) = (new Passes(key, providers), new Accounts(new(documents), new(key)));
var files = settings["Files"] ?? Path.Combine(Path.GetTempPath(), "fernwick-files");
var ahead = settings.GetValue("ClockAhead", TimeSpan.Zero);

app.Use(Answer);
app.Use(async (context, next) =>
{
    if (context.Request.Headers.Authorization is [{ } line] && line.StartsWith("Bearer ", StringComparison.Ordinal))
        context.Features.Set(await accounts.Join(await passes.Read(line[7..]), context.Request.Headers["Account"]));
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
app.MapPost("/sign-in", (Player? known) => Results.Ok(new { Pass = passes.Write(known?.Computer ?? $"{Guid.NewGuid():N}") }));

// ---- for players

var players = app.MapGroup("").AddEndpointFilter(static async (context, next) =>
    context.HttpContext.Features.Get<Player>() is null ? Results.Unauthorized() : await next(context));
players.MapPost("/read/{collection}", async (string collection, string[] ids) => collection switch
{
    _ when ids.Length > 100 => Results.BadRequest(),
    "league" => List(await ReadLeague(ids)),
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

players.MapDelete("/everything", (Player player) => Forget(player, player.Computer));
accounts.Map(players, passes, player => Forget(player, player.Account!.Account));
Support.Map(players, new(documents), settings["SupportKey"] ?? "");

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

async Task Forget(Player player, string owner)
{
    await documents.DeleteEverything([owner]);
    SentFiles.Forget(FolderOf(player));
}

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
