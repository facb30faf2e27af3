using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core.Features;

namespace Fernwick.CloudServer;

/// <summary>Reads each request before it takes the time of the database, and sends the answer after that.
/// So nobody waits for a slow sender.</summary>
public sealed class Requests(Limits limits)
{
    /// <summary>Bytes of the largest body: without a pass, for most questions, for a sign-in, for a player's record, and for a file.</summary>
    public const int MostOfStranger = 1 << 10, Most = 8 << 10, MostOfSignIn = 64 << 10, MostOfRecord = 1 << 20, MostOfFile = 8 << 20;

    /// <summary>Time that a game waits for an answer: enough for the largest record on a slow line.
    /// The server gives up requests and answers that take longer.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(20), PatienceWithStranger = TimeSpan.FromSeconds(5);

    /// <summary>Bytes of a request or an answer that its connection has room for.</summary>
    public const int Small = 16 << 10;

    /// <summary>Bytes of memory for each byte of a large answer.</summary>
    const int BytesToSend = 3;

    /// <summary>Marks the endpoints that need a pass.</summary>
    public sealed record ForPlayers;

    public async Task Serve(HttpContext context, RequestDelegate next)
    {
        var (sender, line) = (Sender.Of(context), context.Features.GetRequiredFeature<Connections.Line>());
        line.Begin(sender);
        if (sender.Pass is null && context.GetEndpoint()?.Metadata.GetMetadata<ForPlayers>() is not null)
        {
            context.Response.StatusCode = StatusCodes.Status401Unauthorized;
            return;
        }
        try
        {
            await Serve(context, sender, line, next);
        }
        finally
        {
            line.End();
        }
    }

    async Task Serve(HttpContext context, Sender sender, Connections.Line line, RequestDelegate next)
    {
        // JSON is always UTF-8. ASP.NET would fail on another charset that it doesn't know.
        if (context.Request.HasJsonContentType()) context.Request.ContentType = "application/json";
        using var answer = new MemoryStream();
        await Receive(context, sender, line);
        using (var turn = await limits.TakeTurn(sender, context.RequestAborted))
        {
            var there = context.Response.Body;
            context.Response.Body = answer;
            context.Features.Set(turn);
            // Let requests that came earlier begin first: otherwise one that never waits for the database runs to its end, and turns divide nothing.
            if (turn is not null) await Task.Yield();
            try
            {
                await next(context);
            }
            finally
            {
                context.Response.Body = there;
            }
        }
        if (answer.Length == 0) return;
        context.Response.ContentLength = answer.Length;
        if (answer.Length > Small) line.Take(answer.Length * BytesToSend);
        answer.Position = 0;
        await answer.CopyToAsync(context.Response.Body, context.RequestAborted);
    }

    /// <summary>Ends the sender's turn early, before the server waits for somebody else than the database.</summary>
    public static void EndTurn(HttpContext context) => context.Features.Get<RateLimitLease>()?.Dispose();

    /// <summary>Reads the body, except that of a file, which goes to the disk as it comes.</summary>
    static async Task Receive(HttpContext context, Sender sender, Connections.Line line)
    {
        var size = context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>();
        if (sender.Pass is null)
        {
            size.MaxRequestBodySize = MostOfStranger;
            context.Features.GetRequiredFeature<IHttpMinRequestBodyDataRateFeature>().MinDataRate =
                new(MostOfStranger / PatienceWithStranger.TotalSeconds, PatienceWithStranger);
        }
        if (size.MaxRequestBodySize == MostOfFile || context.Features.Get<IHttpRequestBodyDetectionFeature>()?.CanHaveBody is not true) return;
        var (body, read) = (new byte[Small], 0);
        while (true)
        {
            read += await context.Request.Body.ReadAtLeastAsync(body.AsMemory(read), body.Length - read, throwOnEndOfStream: false);
            if (read < body.Length) break;
            // Make room only for as much as has come already: somebody may announce a long body, and send nothing.
            line.Take(body.Length);
            Array.Resize(ref body, 2 * body.Length);
        }
        context.Request.Body = new MemoryStream(body, 0, read, writable: false, publiclyVisible: true);
    }
}
