using System.Net;
using System.Net.Http.Json;
using System.Text.Json;

namespace Fernwick;

public sealed partial class RemoteCloud
{
    /// <summary>Limits what the game keeps: a stranger's server could fill the disk.</summary>
    const int MostProviders = 10;

    /// <summary>The pass begins with the name of the server that has made it (see `KnownServer`): the game sends it to no other server.</summary>
    public string AccountPass { get; set; } = "";

    public async Task<List<AccountProvider>> GetProviders(CancellationToken stop = default) =>
        [.. (await Ask<List<AccountProvider?>>(HttpMethod.Get, "providers", null, stop)).OfType<AccountProvider>()];

    public async Task<SignedIn?> SignIn(string provider, string proof, PresentAccount? present = null, CancellationToken stop = default)
    {
        var server = await FindServer(stop);
        var question = new Fields { ["provider"] = provider, ["proof"] = proof, ["address"] = Place };
        if (present is not null) (question["knownProvider"], question["knownProof"]) = (present.Provider, present.Proof);
        var answer = await AskAccount("sign-in", question, await ForThisServer(present?.Pass ?? "", stop), stop);
        return answer.TryGetProperty("pass", out var given)
            ? new($"{server}:{CheckLength(answer.GetProperty("account").GetString())}", $"{server}:{CheckPass(given.GetString())}",
                ReadState(answer)) : null;
    }

    public async Task<AccountState> Ask(AccountQuestion question, CancellationToken stop = default)
    {
        var account = await ForThisServer(question.Pass, stop);
        if (account == "") return new(0, "", null) { IsUnknown = true };
        var fields = new Fields { ["life"] = question.Life, ["stamp"] = question.Stamp, ["isSure"] = question.IsSure };
        if (question.Record is { } record) fields["record"] = record;
        try
        {
            return ReadState(await AskAccount($"{question.Deed}", fields, account, stop));
        }
        catch (HttpRequestException e) when (question.Deed == AccountDeed.Meet
            && e.StatusCode is HttpStatusCode.BadRequest or HttpStatusCode.RequestEntityTooLarge or HttpStatusCode.TooManyRequests
                or HttpStatusCode.InsufficientStorage)
        {
            return new(0, "", null) { IsTurnedAway = true };
        }
    }

    /// <summary>Returns the part of the pass for this server, or an empty text if another server has made the pass.</summary>
    async Task<string> ForThisServer(string account, CancellationToken stop)
    {
        if (account == "") return "";
        var server = await FindServer(stop);
        return KnownServer.NameIn(account) == server ? account[(server.Length + 1)..] : "";
    }

    /// <summary>Sends a question with a random ID. The answer must repeat this ID, so that no answer to another question is accepted.</summary>
    async Task<JsonElement> AskAccount(string path, Fields question, string account, CancellationToken stop)
    {
        if (pass == "") await SignIn(stop);
        question["question"] = $"{Guid.NewGuid():N}";
        using var response = Check(await Send(HttpMethod.Post, $"account/{path}", Json(question), stop, account));
        var answer = await ReadAnswer<JsonElement>(response, stop);
        return answer.ValueKind == JsonValueKind.Object && answer.TryGetProperty("question", out var asked)
            && asked.ValueEquals((string)question["question"]!) ? answer : throw new JsonException("This is no answer.");
    }

    static AccountState ReadState(JsonElement answer) =>
        answer.TryGetProperty("isRefused", out _) ? new(0, "", null) { IsRefused = true }
        : answer.TryGetProperty("isUnknown", out _) ? new(0, "", null) { IsUnknown = true }
        : new(answer.GetProperty("life").GetInt32(), CheckLength(answer.GetProperty("stamp").GetString()),
            answer.GetProperty("record") is { ValueKind: JsonValueKind.Object } record ? CloudJson.ReadFields(record) : null)
        {
            Gifts = ReadList(answer.GetProperty("gifts")), IsKnown = answer.GetProperty("isKnown").GetBoolean(),
            IsSure = answer.GetProperty("isSure").GetBoolean(),
            Providers = answer.TryGetProperty("providers", out var providers) && providers.ValueKind == JsonValueKind.Array
                ? [.. providers.EnumerateArray().Take(MostProviders).Select(static name => CheckLength(name.GetString()))] : null,
        };

    // ---- for the support, with the server's own key

    /// <summary>Returns a player's record. `userUID` is the ID that players see in the game and tell the support.</summary>
    public async Task<Fields> FindRecordOf(string userUID, string supportKey) => CloudJson.ReadFields(
        await Ask<JsonElement>(HttpMethod.Post, "support/record", JsonContent.Create(new { userUID, supportKey }), default));

    /// <summary>Sends a gift, which the player receives once.</summary>
    public Task Give(string userUID, string supportKey, Fields gift) =>
        Do(HttpMethod.Post, "support/gift", Json(new() { ["userUID"] = userUID, ["supportKey"] = supportKey, ["gift"] = gift }), default);
}
