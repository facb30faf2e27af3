using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text;

namespace Fernwick;

public sealed partial class RemoteCloud
{
    /// What this game alone knows. Each server hears another secret made of it: none can pass for the player at another one.
    public string Secret { get; init; } = $"{Guid.NewGuid():N}{Guid.NewGuid():N}";

    string? _server;

    /// The first pass for a server that has not been seen at this address. It knows the same game again wherever it was met before.
    async Task<string> Introduce(CancellationToken stop)
    {
        var server = await FindServer(stop);
        var secret = Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(Secret), Encoding.UTF8.GetBytes(server)));
        using var welcomed = Check(await Send(HttpMethod.Post, "newcomer", JsonContent.Create(new { secret }), stop));
        return CheckPass(await ReadAnswer<string>(welcomed, stop));
    }

    /// Which server answers at this address. Whenever it was out of reach, another one may have taken its place.
    async Task<string> FindServer(CancellationToken stop)
    {
        if (_server is { } known) return known;
        using var response = Check(await Send(HttpMethod.Get, "server", null, stop));
        return _server = await ReadAnswer<string>(response, stop);
    }
}
