using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Web;

namespace Fernwick;

/// <summary>Signs the player in on the provider's own page in the browser, so the game never sees a password. The browser brings the answer back to
/// this computer alone (RFC 8252), and only the game that asked can use it (RFC 7636).</summary>
static class AccountLogin
{
    const string Thanks = "<!doctype html><title>Fernwick Fair</title><body style='font:24px sans-serif;text-align:center;padding-top:20vh'>"
        + "You can go back to the game now.";

    /// <summary>Limits the length of answers: a stranger's server could name a provider that never stops.</summary>
    const int MostBytes = 1 << 20;

    /// <summary>Returns the provider's ID token, or null if the provider refused. The token is made out for this computer and for the address of this
    /// server: so a stranger's server can't use it at the player's own one.</summary>
    public static async Task<string?> SignIn(AccountProvider provider, string computer, string server, Action<string> openPage,
        CancellationToken stop)
    {
        using var web = new HttpClient { MaxResponseContentBufferSize = MostBytes };
        var places = await web.GetFromJsonAsync<JsonElement>($"{provider.Authority.TrimEnd('/')}/.well-known/openid-configuration", stop);
        var issuer = places.GetProperty("issuer").GetString()!;
        if (issuer.TrimEnd('/') != provider.Authority.TrimEnd('/')) throw new HttpRequestException($"{provider.Authority} calls itself {issuer}.");
        var (start, state, verifier) = (MakeSecret(), MakeSecret(), MakeSecret());
        var page = new Uri(places.GetProperty("authorization_endpoint").GetString()!);
        if (page.Scheme is not ("http" or "https")) throw new HttpRequestException($"{page} is no page.");

        using var listener = Listen(out var returnsTo);
        var question = $"{page.AbsoluteUri}{(page.Query == "" ? '?' : '&')}{Join(new()
        {
            ["response_type"] = "code", ["scope"] = "openid", ["client_id"] = provider.Client, ["redirect_uri"] = returnsTo, ["state"] = state,
            // Always ask who signs in: others may use the same browser.
            ["prompt"] = "login",
            ["nonce"] = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{computer}\n{server}"))),
            ["code_challenge"] = ToText(SHA256.HashData(Encoding.ASCII.GetBytes(verifier))), ["code_challenge_method"] = "S256",
        })}";
        // On Linux, all users can read the address with which a browser is started. So this one leads only the player to the provider.
        openPage(returnsTo + start);

        if (await WaitForCode(listener, start, question, state, issuer, stop) is not { } code) return null;
        using var response = await web.PostAsync($"{places.GetProperty("token_endpoint")}", new FormUrlEncodedContent(new Dictionary<string, string>
        {
            ["grant_type"] = "authorization_code", ["client_id"] = provider.Client, ["redirect_uri"] = returnsTo, ["code"] = code,
            ["code_verifier"] = verifier,
        }), stop);
        response.EnsureSuccessStatusCode();
        return (await response.Content.ReadFromJsonAsync<JsonElement>(stop)).GetProperty("id_token").GetString()!;
    }

    static HttpListener Listen(out string address)
    {
        for (var tries = 1; ; tries++)
        {
            using var socket = new TcpListener(IPAddress.Loopback, 0);
            socket.Start();
            address = $"http://127.0.0.1:{((IPEndPoint)socket.LocalEndpoint).Port}/";
            socket.Stop();
            // The browser may have closed the connection before it is answered: the sign-in goes on all the same.
            var listener = new HttpListener { IgnoreWriteExceptions = true };
            listener.Prefixes.Add(address);
            try
            {
                listener.Start();
                return listener;
            }
            catch (HttpListenerException) when (tries < 10)
            {
                // Another program has just taken the port.
            }
        }
    }

    /// <summary>Leads the player's browser from `start` to the provider with the question. Returns the code that the provider sends, or null if it
    /// refused. Ignores requests without the right `state`, which come from other pages. Accepts only codes that name this provider (RFC 9207): a
    /// stranger's server could lead the browser to another one, to use its code.</summary>
    static async Task<string?> WaitForCode(HttpListener listener, string start, string question, string state, string issuer, CancellationToken stop)
    {
        while (true)
        {
            var context = await listener.GetContextAsync().WaitAsync(stop);
            if (context.Request.RawUrl == $"/{start}" && IsFromThisUser(context.Request))
            {
                context.Response.Redirect(question);
                context.Response.Close();
                continue;
            }
            // `QueryString` would read it with an encoding that other pages can choose, and fail.
            var answer = HttpUtility.ParseQueryString(context.Request.Url?.Query ?? "");
            if (answer["state"] != state)
            {
                // An answer would first read the whole request, which another page can make as long as it likes.
                context.Response.Abort();
                continue;
            }
            context.Response.ContentType = "text/html";
            await context.Response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes(Thanks), stop);
            context.Response.Close();
            // A stranger can add a second name to the address to which the browser returns.
            if (answer.GetValues("iss") is [var sender] && sender == issuer && answer["code"] is { } code) return code;
            Log.Info("Cloud", $"{issuer} refused the sign-in, or another provider has answered: {answer["iss"]} {answer["error"]}");
            return null;
        }
    }

    /// <summary>Returns false if the browser belongs to another user of the computer, except for root, who can do anything here.</summary>
    static bool IsFromThisUser(HttpListenerRequest request)
    {
        if (!OperatingSystem.IsLinux()) return true;
        // Each end of a connection has a line. After its number come its own address, the other one, four numbers, and its user.
        var ends = ((string[])["/proc/net/tcp", "/proc/net/tcp6"]).Where(File.Exists).SelectMany(File.ReadLines)
            .Select(static line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries)).ToList();
        var user = UserOf(request.RemoteEndPoint, request.LocalEndPoint);
        return user is null or "0" || user == UserOf(request.LocalEndPoint, request.RemoteEndPoint);

        string? UserOf(IPEndPoint near, IPEndPoint far) =>
            ends.Find(end => end[1].EndsWith($":{near.Port:X4}") && end[2].EndsWith($":{far.Port:X4}"))?[7];
    }

    static string Join(Dictionary<string, string> values) =>
        string.Join('&', values.Select(static value => $"{value.Key}={Uri.EscapeDataString(value.Value)}"));
    static string MakeSecret() => ToText(RandomNumberGenerator.GetBytes(32));
    static string ToText(byte[] bytes) => Convert.ToBase64String(bytes).TrimEnd('=').Replace('+', '-').Replace('/', '_');
}
