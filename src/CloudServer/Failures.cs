using System.Text.Json;
using Microsoft.AspNetCore.Connections;
using Npgsql;

namespace Fernwick.CloudServer;

/// <summary>Turns exceptions into answers. The sender is told what is wrong with a request; all else is an error of the server, and logged.</summary>
public sealed class Failures(Troubles troubles)
{
    public async Task Answer(HttpContext context, RequestDelegate next)
    {
        // Somebody may send thousands of requests on one connection at once: after each one, those of the others come first.
        await Task.Yield();
        context.Response.OnStarting(static state =>
        {
            // Makes floods of refused requests slower: each one needs a new connection.
            var response = (HttpResponse)state;
            if (response.StatusCode >= StatusCodes.Status400BadRequest) response.Headers.Connection = "close";
            return Task.CompletedTask;
        }, context.Response);
        try
        {
            await next(context);
        }
        catch (ConnectionResetException)
        {
            // The sender has gone. An answer would only make Kestrel log an error.
            context.Abort();
        }
        catch (Exception e) when (!context.Response.HasStarted)
        {
            context.Response.Clear();
            (context.Response.StatusCode, var reason) = Describe(e, context.RequestAborted.IsCancellationRequested);
            if (context.Response.StatusCode >= StatusCodes.Status500InternalServerError) troubles.NoteFailure(context.Request, e);
            await context.Response.WriteAsync(reason, context.RequestAborted);
        }
    }

    static (int Status, string Reason) Describe(Exception failure, bool isAborted) => failure switch
    {
        Refusal refusal => (refusal.Status, refusal.Message),
        BadHttpRequestException bad => (bad.StatusCode, bad.Message),
        JsonException or PostgresException { SqlState: ['2', '2', ..] or ['5', '4', ..] } or IOException { InnerException: OverflowException } =>
            (StatusCodes.Status400BadRequest, "This can't be read."),
        _ when failure is OperationCanceledException || isAborted => (StatusCodes.Status408RequestTimeout, ""),
        _ => (StatusCodes.Status503ServiceUnavailable, ""),
    };
}
