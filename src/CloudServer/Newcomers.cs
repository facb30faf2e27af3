using System.Security.Cryptography;
using System.Text;

namespace Fernwick.CloudServer;

/// <summary>Gives new computers their first pass, and all computers a new one at each start. A game sends each server a different secret, but always
/// the same one to the same server: so it stays the same player at every address at which its player knows that server.</summary>
public sealed class Newcomers(byte[] key, Passes passes)
{
    const int ShortestSecret = 32, LongestSecret = 200;

    sealed record Newcomer(string Secret);

    public void Map(IEndpointRouteBuilder everybody)
    {
        // Servers with the same database have the same key, and so the same ID.
        var id = Convert.ToHexStringLower(HMACSHA256.HashData(key, "server"u8))[..32];
        everybody.MapGet("/server", () => Results.Json(id));
        everybody.MapPost("/newcomer", (Newcomer who) =>
        {
            // With a dot, it could be the beginning of a pass: the answer would tell a part of its signature.
            if (who.Secret.Length is < ShortestSecret or > LongestSecret || who.Secret.Contains('.')) throw new Refusal("This is no secret.");
            return Results.Json(passes.Write(new(Convert.ToHexStringLower(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(who.Secret)))[..32])));
        });
        everybody.MapPost("/sign-in", (HttpContext context, Player? known) =>
            // A game with a pass of another server introduces itself, and is who it was before. Only older games ask without a pass.
            known is null && context.Request.Headers.Authorization.Count > 0 ? Results.Unauthorized() : Results.Ok(new
            {
                Pass = passes.Write(known ?? new($"{Guid.NewGuid():N}")), Address = Sender.Of(context).IP?.ToString(),
            }));
    }
}
