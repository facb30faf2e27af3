using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Mvc;

namespace Fernwick.CloudServer;

/// <summary>Handles requests about the record of one account. Each answer repeats the ID of its question,
/// so that the game can refuse answers to other questions.</summary>
public sealed class Accounts(Documents documents, Records records, AccountPasses passes, Limits limits)
{
    /// <summary>Number of the record's field with the player's public ID.</summary>
    const string PlayerID = "12";

    const int LongestQuestion = 100;

    /// <summary>`Address`: the one at which the game has asked this server. Older games don't tell it, and can't sign in. `KnownProvider`,
    /// `KnownProof`: another sign-in, which leads to the present account. An empty `Proof` removes the provider from that account.</summary>
    sealed record SignIn(string Question, string Provider, string Proof, string Address = "", string KnownProvider = "", string KnownProof = "");

    /// <summary>Adds the account of the request's pass to the player. Asks the database whether the pass has ended only for requests that change
    /// documents. Requests below /account check that themselves, and all others only read what anybody may read.</summary>
    public async Task Join(HttpContext context, RequestDelegate next)
    {
        if (context.Features.Get<Player>() is { } player && await passes.Read(context.Request.Headers["Account"]) is { } pass
            && (HttpMethods.IsPost(context.Request.Method) || HttpMethods.IsGet(context.Request.Method) || await records.Counts(pass)))
            context.Features.Set(player with { Account = pass });
        await next(context);
    }

    /// <summary>`forget` deletes all else that is stored for the account; called before its record is deleted, and after that.</summary>
    public void Map(IEndpointRouteBuilder players, Providers providers, Func<Player, Task> forget)
    {
        players.MapPost("/account/sign-in", async (HttpContext context, Player player, SignIn asked) =>
        {
            Check(asked.Question);
            var pass = player.Account is { } present ? await AddOrRemove(present) : await Enter();
            // The provider may have been removed from the account at this moment.
            if (pass is null || await records.Find(pass) is not { } record) return Refuse(asked.Question);
            if (player.Account is null)
            {
                pass = pass with { Life = record.Life };
                // Somebody else with a pass may have reported the player. The game of a cheater does it again.
                await documents.DeleteOwn("black_list_user", pass.Account);
            }
            return Welcome(asked.Question, pass, record);

            async Task<AccountPass?> Enter() => await FindSignIn(asked.Provider, asked.Proof) is { } name
                ? new(await records.SignIn(name), $"{Guid.NewGuid():N}", SignIn: await records.KeyOf(name)) : null;

            async Task<AccountPass?> AddOrRemove(AccountPass present)
            {
                if (await FindSignIn(asked.KnownProvider, asked.KnownProof) is not { } known) return null;
                if (await records.Find(present) is not { } row || row.Life > present.Life) return null;
                var isDone = asked.Proof == "" ? await records.Remove(asked.Provider, known, present.Account)
                    : await FindSignIn(asked.Provider, asked.Proof) is { } added && await records.Add(added, known, present.Account);
                return isDone ? present with { SignIn = await records.KeyOf(known) } : null;
            }

            async Task<string?> FindSignIn(string provider, string proof)
            {
                if (await providers.FindSignIn(provider, proof, player.Computer, asked.Address, context) is not var (name, other)) return null;
                limits.CountSignIn(Sender.Of(context), name);
                // Somebody may have recorded the proof on its way here, so it counts once. The signature at its end can be written in several ways.
                if (!await records.UseUp(Passes.Hash(proof[..proof.LastIndexOf('.')]))) return null;
                await records.CopySignIn(other, name);
                return name;
            }
        }).WithMetadata(new RequestSizeLimitAttribute(Requests.MostOfSignIn));
        players.MapPost("/account/{wish}", async (HttpContext context, Player player, AccountDeed wish, AskedOfAccount asked) =>
        {
            Check(asked.Question);
            if (player.Account is not { } pass) return Answer(asked.Question, """ "isUnknown":true """);
            var sender = Sender.Of(context);
            // Ended passes only get short answers, and must not take the turns of the account's player. Nobody can hold up a sign-out.
            var counts = await records.Counts(pass);
            using var turn = counts && wish != AccountDeed.End ? limits.TakeAccount(sender, pass.Account) : null;
            asked = asked with { Life = Math.Min(asked.Life, pass.Life) };
            if (wish == AccountDeed.End && counts) await records.End(pass);
            if (wish == AccountDeed.Delete && await records.Find(pass) is { } last && last.Life <= asked.Life)
            {
                // Each deletion raises the account's `life`, so it has the price of a sign-in.
                limits.CountSignIn(sender, pass.ID);
                await forget(player);
                await records.Delete(pass, asked.Life);
                // Another computer may have sent something meanwhile. From now on, no pass of this account counts.
                await forget(player);
            }
            var written = counts && wish == AccountDeed.Meet && !asked.NewRecord.IsEmpty ? await Write(player, sender, asked) : null;
            return (written ?? await records.Find(pass, asked.Stamp)) is { } row ? Answer(asked.Question, Tell(row)) : Refuse(asked.Question);
        }).WithMetadata(new RequestSizeLimitAttribute(Requests.MostOfRecord));
    }

    static void Check(string question)
    {
        if (question.Length > LongestQuestion) throw new Refusal($"The ID of a question may have {LongestQuestion} letters.");
    }

    async Task<AccountRow?> Write(Player player, Sender sender, AskedOfAccount asked)
    {
        var fields = SoundJson.Check(asked.NewRecord);
        limits.CountRecord(sender, player.Account!.Account, fields.Length);
        var written = await records.Write(player.Account!, asked.Life, asked.Stamp, fields, asked.IsSure);
        if (written is not null && FindPlayerID(fields) is { } id) await documents.Owns(player, id);
        return written;
    }

    static string? FindPlayerID(ReadOnlySpan<byte> record)
    {
        string? id = null;
        var json = new Utf8JsonReader(record);
        json.Read();
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var isID = json.ValueTextEquals(PlayerID);
            json.Read();
            if (isID) id = json.TokenType == JsonTokenType.String ? json.GetString() : null;
            json.Skip();
        }
        return id;
    }

    IResult Welcome(string question, AccountPass pass, AccountRow row) =>
        Answer(question, $"\"account\":{Write(pass.Account)},\"pass\":{Write(passes.Write(pass))},{Tell(row)}");

    static string Tell(AccountRow row) =>
        $"\"life\":{row.Life},\"stamp\":{Write(row.Stamp)},\"record\":{row.Fields ?? "null"},\"gifts\":{row.Gifts},"
            + $"\"isKnown\":{Write(row.IsKnown)},\"isSure\":{Write(row.IsSure)},\"providers\":{row.Providers ?? "null"}";

    static IResult Refuse(string question) => Answer(question, """ "isRefused":true """);
    static IResult Answer(string question, string rest) =>
        Results.Text(Encoding.UTF8.GetBytes($"{{\"question\":{Write(question)},{rest}}}"), "application/json");
    static string Write<T>(T value) => JsonSerializer.Serialize(value);
}
