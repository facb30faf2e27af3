using System.Net;

namespace Fernwick;

/// <summary>Stands between games and a server: answers come late, twice, as nonsense or not at all. Without trouble it only passes them on.</summary>
public sealed class BadNetwork : IDisposable
{
    /// <summary>Answers that gateways, sick servers or the sign-in pages of hotels give in place of the server's own.</summary>
    public static readonly string[] Nonsense =
        ["", "null", "{}", "[]", "[null]", "7", "\"\"", "{\"pass\":null,\"accounts\":null}", "{\"pass\":\"x\"}", "{\"x\":{\"1\":", "<html>Please sign in</html>"];

    readonly HttpListener _listener = new();
    readonly HttpClient _server;
    readonly Random _random;
    byte[] _last = [];

    public BadNetwork(string address, int seed = 1)
    {
        _server = new() { BaseAddress = new(address) };
        _random = new(seed);
        Address = $"http://127.0.0.1:{FreePort.Find()}";
        _listener.Prefixes.Add($"{Address}/");
        _listener.Start();
        _ = Serve();
    }

    public string Address { get; }

    /// <summary>Percentage of requests that go wrong.</summary>
    public int Trouble { get; set; }

    /// <summary>If set, every request gets this answer.</summary>
    public string? Answer { get; set; }

    /// <summary>If set, every request is redirected to this address, as hotels do before a guest has signed in.</summary>
    public string? Elsewhere { get; set; }

    /// <summary>If set, only these requests are lost.</summary>
    public Predicate<string>? Drops { get; set; }

    /// <summary>True once a request has carried an account's pass.</summary>
    public bool HasSeenAccounts { get; private set; }

    public void Dispose()
    {
        _listener.Close();
        _server.Dispose();
    }

    async Task Serve()
    {
        while (_listener.IsListening) _ = Pass(await _listener.GetContextAsync());
    }

    async Task Pass(HttpListenerContext context)
    {
        try
        {
            HasSeenAccounts |= context.Request.Headers["Account"] is not null;
            int fate;
            lock (_random) fate = _random.Next(100) < Trouble ? _random.Next(8) : -1;
            if (Drops?.Invoke(context.Request.RawUrl!) is true) context.Response.Abort();
            else if (Elsewhere is not null)
            {
                context.Response.Redirect(Elsewhere + context.Request.RawUrl);
                context.Response.Close();
            }
            else if (Answer is { } answer) await Reply(context, HttpStatusCode.OK, System.Text.Encoding.UTF8.GetBytes(answer));
            else if (fate == 0) context.Response.Abort();
            else if (fate == 1) await Reply(context, HttpStatusCode.ServiceUnavailable, []);
            else if (fate == 2) await Reply(context, HttpStatusCode.OK, System.Text.Encoding.UTF8.GetBytes(Nonsense[_random.Next(Nonsense.Length)]));
            // Send the answer to an earlier request, perhaps that of another game.
            else if (fate == 3) await Reply(context, HttpStatusCode.OK, _last);
            else await Forward(context, fate);
        }
        catch (Exception e) when (e is HttpListenerException or HttpRequestException or OperationCanceledException or ObjectDisposedException or IOException)
        {
            context.Response.Abort();
        }
    }

    async Task Forward(HttpListenerContext context, int fate)
    {
        using var content = new MemoryStream();
        await context.Request.InputStream.CopyToAsync(content);
        if (fate == 4) await Task.Delay(2000);
        using var response = await Send(context.Request, content.ToArray());
        if (fate == 5) (await Send(context.Request, content.ToArray())).Dispose();
        var answer = _last = await response.Content.ReadAsByteArrayAsync();
        // The server has carried out the request, but its answer is lost.
        if (fate == 6) throw new IOException();
        await Reply(context, response.StatusCode, fate == 7 ? answer[..(answer.Length / 2)] : answer);
    }

    Task<HttpResponseMessage> Send(HttpListenerRequest request, byte[] content)
    {
        var message = new HttpRequestMessage(new(request.HttpMethod), request.RawUrl!.TrimStart('/')) { Content = new ByteArrayContent(content) };
        foreach (var name in (string[])["Authorization", "Account"])
            if (request.Headers[name] is { } pass) message.Headers.TryAddWithoutValidation(name, pass);
        if (request.ContentType is { } type) message.Content.Headers.TryAddWithoutValidation("Content-Type", type);
        return _server.SendAsync(message);
    }

    static async Task Reply(HttpListenerContext context, HttpStatusCode status, byte[] content)
    {
        context.Response.StatusCode = (int)status;
        context.Response.ContentType = "application/json; charset=utf-8";
        if (status != HttpStatusCode.NoContent) await context.Response.OutputStream.WriteAsync(content);
        context.Response.Close();
    }
}
