using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text;
using System.Text.Json;

namespace Fernwick;

/// <summary>A server with real players. `pass` tells it which computer is asking, and is empty at first. `keepPass` saves each new one.</summary>
public sealed partial class RemoteCloud(Uri address, string pass, Action<string> keepPass) : ICloud, IDisposable
{
    /// <summary>Limits the length of answers: something else may answer in place of the server, and never stop.</summary>
    const int MostBytes = 4 << 20;

    /// <summary>Follows no redirection: that could lead to another server, which must not get the player's passes.</summary>
    readonly HttpClient _client = new(new SocketsHttpHandler { AllowAutoRedirect = false })
    {
        BaseAddress = new($"{address}".TrimEnd('/') + "/"), Timeout = TimeSpan.FromSeconds(20), MaxResponseContentBufferSize = MostBytes,
    };
    readonly SemaphoreSlim _renewing = new(1);

    /// <summary>Longest time to wait for an answer.</summary>
    internal TimeSpan Patience { init => _client.Timeout = value; }

    public string User => pass == "" ? "" : UserOf(pass);
    public string Address { get; private set; } = "";

    public void Dispose() => _client.Dispose();

    // ---- the computer

    /// <summary>Runs one sign-in at a time, since each one needs the pass that the last one got.</summary>
    public async Task SignIn(CancellationToken stop = default)
    {
        await _renewing.WaitAsync(stop);
        try
        {
            var known = Known;
            if (pass == "") pass = await Introduce(stop);
            using var response = Check(await Send(HttpMethod.Post, "sign-in", null, stop));
            // Check the new pass first: something else may have answered in place of the server, and the old pass must not be lost.
            var answer = await ReadAnswer<JsonElement>(response, stop);
            var given = CheckPass(answer.GetProperty("pass").GetString());
            // If the player has recognised the server meanwhile, this pass is that of a newcomer: the next request asks for another one.
            if (known == Known) keepPass(pass = given);
            else pass = "";
            // Older servers don't send the address.
            Address = answer.TryGetProperty("address", out var seen) && IPAddress.TryParse(seen.GetString(), out var address) ? $"{address}" : "";
        }
        finally
        {
            _renewing.Release();
        }
    }

    /// <summary>Checks a pass before the game keeps it. A pass with other letters can't be sent,
    /// so the game could ask the server nothing any more.</summary>
    static string CheckPass(string? given) =>
        CheckLength(given).All(static c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-' or '_') && !string.IsNullOrEmpty(UserOf(given!))
            ? given! : throw new JsonException("This is no pass.");

    /// <summary>Checks a text that the game keeps: a stranger's server could fill the disk with it.</summary>
    static string CheckLength(string? text)
    {
        const int Longest = 1000;
        return text is { Length: > 0 and <= Longest } ? text : throw new JsonException("This text is too long, or empty.");
    }

    static string UserOf(string pass)
    {
        if (pass.Split('.') is not [_, var part, _]) throw new JsonException("This is no pass.");
        var payload = part.Replace('-', '+').Replace('_', '/');
        using var claims = JsonDocument.Parse(Convert.FromBase64String(payload.PadRight((payload.Length + 3) / 4 * 4, '=')));
        return claims.RootElement.GetProperty("sub").GetString()!;
    }

    // ---- documents

    /// <summary>Accepts no time before this game was made: the clock of a small server may have lost its time with the power.
    /// Contests would be over.</summary>
    public async Task<DateTime> GetTime(CancellationToken stop = default) =>
        new DateTime(await Ask<long>(HttpMethod.Get, "time", null, stop), DateTimeKind.Utc) is { Year: > 2025 and < 3000 } time
            ? time : throw new JsonException("This is no time.");

    public async Task<List<Fields>> Read(string collection, IReadOnlyList<string> ids, CancellationToken stop = default) =>
        ReadPlayers(await Ask<JsonElement>(HttpMethod.Post, $"read/{collection}", JsonContent.Create(ids), stop));

    public async Task<List<Fields>> ReadStandings(IReadOnlyList<string> ids, DateTime until, CancellationToken stop = default) =>
        ReadPlayers(await Ask<JsonElement>(HttpMethod.Post, $"read/league?until={until.Ticks}", JsonContent.Create(ids), stop));

    public Task Write(string collection, string id, Fields fields, CancellationToken stop = default) =>
        Do(HttpMethod.Put, $"documents/{collection}/{Uri.EscapeDataString(id)}", Json(fields), stop);

    public async Task<List<Fields>> FindPlayers(PlayerSearch search, CancellationToken stop = default) =>
        ReadPlayers(await Ask<JsonElement>(HttpMethod.Post, "players", JsonContent.Create(search), stop));

    public Task DeleteEverything(CancellationToken stop = default) => Do(HttpMethod.Delete, "everything", null, stop);

    public Task Send(string path, Stream file, CancellationToken stop = default) =>
        Do(HttpMethod.Put, $"files/{string.Join('/', path.Split('/').Select(Uri.EscapeDataString))}", new StreamContent(file), stop);

    /// <summary>Accepts no list that would take the game seconds to read.</summary>
    static List<Fields> ReadPlayers(JsonElement list)
    {
        const int Longest = 1000;
        return list.GetArrayLength() <= Longest ? ReadList(list) : throw new JsonException("Nobody has asked for so many players.");
    }

    static List<Fields> ReadList(JsonElement list) => [.. list.EnumerateArray().Select(CloudJson.ReadFields)];
    static StringContent Json(Fields fields) => new(CloudJson.Write(fields), Encoding.UTF8, "application/json");

    // ---- requests

    async Task<T> Ask<T>(HttpMethod method, string path, HttpContent? content, CancellationToken stop)
    {
        using var response = await SendSignedIn(method, path, content, stop);
        return await ReadAnswer<T>(response, stop);
    }

    static async Task<T> ReadAnswer<T>(HttpResponseMessage response, CancellationToken stop) =>
        await response.Content.ReadFromJsonAsync<T>(stop) is { } answer ? answer : throw new JsonException("There is no answer.");

    async Task Do(HttpMethod method, string path, HttpContent? content, CancellationToken stop)
    {
        using var _ = await SendSignedIn(method, path, content, stop);
    }

    async Task<HttpResponseMessage> SendSignedIn(HttpMethod method, string path, HttpContent? content, CancellationToken stop)
    {
        if (pass == "") await SignIn(stop: stop);
        return Check(await Send(method, path, content, stop, await ForThisServer(AccountPass, stop)));
    }

    HttpResponseMessage Check(HttpResponseMessage response)
    {
        if (response.IsSuccessStatusCode) return response;
        // A server that doesn't accept its own pass has lost its database, or is another one. The next request gets a new pass.
        if (response.StatusCode == HttpStatusCode.Unauthorized) (pass, _server) = ("", null);
        using (response)
            throw new HttpRequestException($"The server answered {(int)response.StatusCode}. {ReasonOf(response)}", null, response.StatusCode);
    }

    /// <summary>Returns the beginning of the server's answer, which explains the error.</summary>
    static string ReasonOf(HttpResponseMessage response)
    {
        const int Longest = 200;
        using var text = new StreamReader(response.Content.ReadAsStream());
        var letters = new char[Longest];
        return new(letters, 0, text.ReadBlock(letters));
    }

    async Task<HttpResponseMessage> Send(HttpMethod method, string path, HttpContent? content, CancellationToken stop, string account = "")
    {
        const int Large = 64 << 10;
        var request = new HttpRequestMessage(method, path) { Content = content };
        if (pass != "") request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", pass);
        if (account != "") request.Headers.Add("Account", account);
        // Ask first whether the server takes so much. Otherwise its refusal may be lost, since it then closes the connection early.
        if (content?.Headers.ContentLength > Large) request.Headers.ExpectContinue = true;
        try
        {
            return await _client.SendAsync(request, stop);
        }
        catch
        {
            _server = null;
            throw;
        }
    }
}
