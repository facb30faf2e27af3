using System.Net;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;

namespace Fernwick.CloudServer;

/// Handles requests about the record of one account. Each answer repeats the ID of its question, so that the game can refuse answers to other
/// questions.
public sealed class Accounts(Documents documents, Records records, AccountPasses passes, Limits limits)
{
    /// Number of the record's field with the player's public ID.
    const string PlayerID = "12";

    sealed record SignIn(string Question, string Provider, string Proof);
    sealed record Asked(string Question, int Life, string Stamp, bool IsSure, JsonElement? Record = null);

    /// Adds the account of the request's pass to the player. Asks the database whether the pass has ended only for requests that change documents.
    /// Requests below /account check that themselves, and all others only read what anybody may read.
    public async Task Join(HttpContext context, RequestDelegate next)
    {
        if (context.Features.Get<Player>() is { } player && await passes.Read(context.Request.Headers["Account"]) is { } pass
            && (HttpMethods.IsPost(context.Request.Method) || HttpMethods.IsGet(context.Request.Method) || await records.Counts(pass)))
            context.Features.Set(player with { Account = pass });
        await next(context);
    }

    /// `forget` deletes all else that is stored for the account; called before its record is deleted.
    public void Map(IEndpointRouteBuilder players, Passes computers, Func<Player, Task> forget)
    {
        players.MapPost("/account/sign-in", async (Player player, SignIn asked) =>
        {
            if (await computers.FindAccount(asked.Provider, asked.Proof, player.Computer) is not { } name) return Refuse(asked.Question);
            if (!limits.AllowsSignIn(name)) throw Limits.Refusal;
            if (player.Account is { } present)
                return await records.Find(present) is { } row && await records.Add(name, present.Account)
                    ? Welcome(asked.Question, present, row) : Refuse(asked.Question);
            var pass = new AccountPass(await records.SignIn(name), $"{Guid.NewGuid():N}");
            var record = (await records.Find(pass))!;
            // An account without a record takes over the game that was played on this computer. Otherwise the player leaves that game.
            if (record.Fields is not null) await documents.Leave(player.Computer);
            return Welcome(asked.Question, pass, record);
        });
        players.MapPost("/account/{wish}", async (HttpContext context, Player player, AccountDeed wish, Asked asked) =>
        {
            if (player.Account is not { } pass) return Answer(asked.Question, """ "isUnknown":true """);
            if (wish == AccountDeed.End)
            {
                await records.End(pass);
                await documents.Leave(pass.Account);
            }
            if (wish == AccountDeed.Delete && await records.Find(pass) is { } last && last.Life <= asked.Life)
            {
                await forget(player);
                await records.Delete(pass, asked.Life);
            }
            var written = wish == AccountDeed.Meet && asked.Record is { ValueKind: JsonValueKind.Object } record
                ? await Write(player, context.Connection.RemoteIpAddress, asked, record) : null;
            return (written ?? await records.Find(pass, asked.Stamp)) is { } row ? Answer(asked.Question, Tell(row)) : Refuse(asked.Question);
        });
    }

    async Task<AccountRow?> Write(Player player, IPAddress? address, Asked asked, JsonElement record)
    {
        var fields = SoundJson.Check(JsonMarshal.GetRawUtf8Value(record));
        if (!limits.AllowsRecord(player, address, fields.Length)) throw Limits.Refusal;
        var written = await records.Write(player.Account!, asked.Life, asked.Stamp, fields, asked.IsSure);
        if (written is not null && record.TryGetProperty(PlayerID, out var id) && id.ValueKind == JsonValueKind.String)
            await documents.Owns(player, id.GetString()!);
        return written;
    }

    IResult Welcome(string question, AccountPass pass, AccountRow row) =>
        Answer(question, $"\"account\":{Write(pass.Account)},\"pass\":{Write(passes.Write(pass))},{Tell(row)}");

    static string Tell(AccountRow row) =>
        $"\"life\":{row.Life},\"stamp\":{Write(row.Stamp)},\"record\":{row.Fields ?? "null"},\"gifts\":{row.Gifts},"
            + $"\"isKnown\":{Write(row.IsKnown)},\"isSure\":{Write(row.IsSure)}";

    static IResult Refuse(string question) => Answer(question, """ "isRefused":true """);
    static IResult Answer(string question, string rest) =>
        Results.Text(Encoding.UTF8.GetBytes($"{{\"question\":{Write(question)},{rest}}}"), "application/json");
    static string Write<T>(T value) => JsonSerializer.Serialize(value);
}
