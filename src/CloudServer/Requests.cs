using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core.Features;

namespace Fernwick.CloudServer;

/// Reads each request before it takes the time of the database, and sends the answer after that. So nobody waits for a slow sender.
public sealed class Requests(Limits limits)
{
    /// Bytes of the largest body: without a pass, for most questions, for a player's record, and for a file.
    public const int MostOfStranger = 1 << 10, Most = 64 << 10, MostOfRecord = 1 << 20, MostOfFile = 8 << 20;

    /// Time that a game waits for an answer: enough for the largest record on a slow line. The server gives up requests and answers that take longer.
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(20), PatienceWithStranger = TimeSpan.FromSeconds(5);

    /// Bytes of a request or an answer that its connection has room for.
    const int Small = 16 << 10;

    /// Bytes of memory for each byte of a large request, and of a large answer.
    const int BytesToRead = 4, BytesToSend = 3;

    /// Marks the endpoints that need a pass.
    public sealed record ForPlayers;

    public async Task Serve(HttpContext context, RequestDelegate next)
    {
        var sender = Sender.Of(context);
        if (sender.Pass is null && context.GetEndpoint()?.Metadata.GetMetadata<ForPlayers>() is not null)
        {
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return;
        }
        context.Features.Get<Connections.Line>()?.GiveTo(sender);
        // JSON is always UTF-8. ASP.NET would fail on another charset that it doesn't know.
        if (context.Request.HasJsonContentType()) context.Request.ContentType = "application/json";
        using var answer = new MemoryStream();
        using (await Receive(context, sender))
        using (var turn = await limits.TakeTurn(sender, context.RequestAborted))
        {
            var line = context.Response.Body;
            context.Response.Body = answer;
            context.Features.Set(turn);
            try
            {
                await next(context);
            }
            finally
            {
                context.Response.Body = line;
            }
        }
        if (answer.Length == 0) return;
        context.Response.ContentLength = answer.Length;
        using var memory = answer.Length <= Small ? null : limits.TakeAnswer(sender, answer.Length * BytesToSend);
        answer.Position = 0;
        await answer.CopyToAsync(context.Response.Body, context.RequestAborted);
    }

    /// Ends the sender's turn early, before the server waits for somebody else than the database.
    public static void EndTurn(HttpContext context) => context.Features.Get<RateLimitLease>()?.Dispose();

    /// Reads the body, except that of a file, which goes to the disk as it comes. Returns the memory that it takes, if it is large.
    async Task<IDisposable?> Receive(HttpContext context, Sender sender)
    {
        var size = context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>();
        if (sender.Pass is null)
        {
            size.MaxRequestBodySize = MostOfStranger;
            context.Features.GetRequiredFeature<IHttpMinRequestBodyDataRateFeature>().MinDataRate =
                new(MostOfStranger / PatienceWithStranger.TotalSeconds, PatienceWithStranger);
        }
        var most = size.MaxRequestBodySize ?? Most;
        if (most == MostOfFile || context.Features.Get<IHttpRequestBodyDetectionFeature>()?.CanHaveBody is not true) return null;
        var begin = new byte[Small];
        var read = await context.Request.Body.ReadAtLeastAsync(begin, Small, throwOnEndOfStream: false);
        if (read < Small)
        {
            context.Request.Body = new MemoryStream(begin, 0, read, writable: false, publiclyVisible: true);
            return null;
        }
        var memory = await limits.TakeRequest(sender, Math.Min(context.Request.ContentLength ?? most, most) * BytesToRead, context.RequestAborted);
        try
        {
            var body = new MemoryStream((int)(context.Request.ContentLength ?? 0));
            body.Write(begin);
            await context.Request.Body.CopyToAsync(body);
            body.Position = 0;
            context.Request.Body = body;
            return memory;
        }
        catch
        {
            memory.Dispose();
            throw;
        }
    }
}
