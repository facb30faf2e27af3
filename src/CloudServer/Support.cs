using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Fernwick.CloudServer;

/// <summary>Requests of the support: reading a player's record, and sending gifts. They need the server's `SupportKey`.</summary>
public static class Support
{
    sealed record Question(string UserUID, string SupportKey, Dictionary<string, JsonElement>? Gift = null);

    public static void Map(IEndpointRouteBuilder players, Records records, string key)
    {
        players.MapPost("/support/record", async (Question asked) =>
            !Knows(asked) ? Results.StatusCode(StatusCodes.Status403Forbidden)
            : await records.FindFieldsOf(asked.UserUID) is { } fields ? Results.Text(fields, "application/json") : Results.NotFound());
        players.MapPost("/support/gift", async (Question asked) =>
        {
            if (!Knows(asked)) return Results.StatusCode(StatusCodes.Status403Forbidden);
            if (asked.Gift is not { } gift) return Results.BadRequest();
            // A random number, by which the game knows this gift from others.
            gift["99"] = JsonSerializer.SerializeToElement(RandomNumberGenerator.GetInt32(1, int.MaxValue));
            return await records.Give(asked.UserUID, SoundJson.Check(JsonSerializer.SerializeToUtf8Bytes(gift))) ? Results.Ok() : Results.NotFound();
        });

        bool Knows(Question asked) =>
            key.Length >= Settings.ShortestSupportKey
            && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(asked.SupportKey));
    }
}
