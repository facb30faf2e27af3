using System.Collections.Concurrent;
using System.Net;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Protocols;
using Microsoft.IdentityModel.Protocols.OpenIdConnect;

namespace Fernwick.CloudServer;

/// <summary>Checks what providers of accounts say about a player. `addresses`: those at which players can sign in. Without any, these are the
/// addresses that this machine has at the moment.</summary>
public sealed class Providers(IReadOnlyList<AccountProvider> providers, IReadOnlyCollection<string> addresses)
{
    static readonly JsonWebTokenHandler _tokens = new() { MapInboundClaims = false };

    /// <summary>Most letters of a proof. All fields are read before the signature, so long false ones would take much time.</summary>
    const int LongestProof = 20_000;

    /// <summary>Longest time for a provider to answer.</summary>
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(10);

    readonly ConcurrentDictionary<string, ConfigurationManager<OpenIdConnectConfiguration>> _configurations = new();

    /// <summary>Returns whether a game that names this address is talking to this server, and to no stranger's one that passes its proof on. `here`:
    /// the connection that the request has come by. Another port may be a stranger's, unless the game runs on this machine, too.</summary>
    bool IsHere(string address, ConnectionInfo here)
    {
        if (addresses.Count > 0) return addresses.Contains(address);
        if (!Uri.TryCreate(address, UriKind.Absolute, out var place) || place.Port != here.LocalPort && !place.IsLoopback) return false;
        var own = Sender.Simplify(here.LocalIpAddress)!;
        return IPAddress.TryParse(place.Host, out var ip) ? ip.Equals(own)
            : place.Host == "localhost" ? IPAddress.IsLoopback(own)
            // `MachineName` ends at the first dot of the host name.
            : new[] { Environment.MachineName, Dns.GetHostName() }.Contains(place.Host, StringComparer.OrdinalIgnoreCase);
    }

    /// <summary>Returns the name of the way to sign in that the provider's ID token proves, or null. The token must be made for this game, for a
    /// login on this computer, and for this address of the server, so that a stolen one is useless. `Other`: the name that it has if the setting
    /// `Authority` ends with a slash, or no longer does.</summary>
    public async Task<(string Name, string Other)?> FindSignIn(string name, string proof, string computer, string address, HttpContext context)
    {
        if (!IsHere(address, context.Connection) || proof.Length > LongestProof) return null;
        if (providers.FirstOrDefault(provider => provider.Name == name) is not { } provider) return null;
        var configuration = _configurations.GetOrAdd(provider.Authority,
            static authority => new($"{authority.TrimEnd('/')}/.well-known/openid-configuration",
                new OpenIdConnectConfigurationRetriever(),
                new HttpDocumentRetriever(new() { Timeout = _patience }) { RequireHttps = !new Uri(authority).IsLoopback })
            {
                // A false proof makes the server look for new keys. It must look again soon, in case there is one.
                RefreshInterval = TimeSpan.FromSeconds(10),
            });
        try
        {
            using var patience = new CancellationTokenSource(_patience);
            var asked = configuration.GetConfigurationAsync(patience.Token);
            if (!asked.IsCompleted) Requests.EndTurn(context);
            await asked;
        }
        catch (Exception e) when (e is InvalidOperationException or OperationCanceledException)
        {
            // The provider does not answer.
            return null;
        }
        var read = await _tokens.ValidateTokenAsync(proof,
            new() { ConfigurationManager = configuration, ValidAudience = provider.Client, RequireSignedTokens = true });
        // An empty name would give several people one account.
        if (!read.IsValid || read.ClaimsIdentity.FindFirst(JwtRegisteredClaimNames.Sub) is not { Value.Length: > 0 } subject) return null;
        // A proof that was made for another program may name this game beside it.
        if (read.ClaimsIdentity.FindFirst(JwtRegisteredClaimNames.Azp) is { } madeFor && madeFor.Value != provider.Client) return null;
        // A line break keeps the computer and the address apart, so the address can't have one.
        var nonce = read.ClaimsIdentity.FindFirst(JwtRegisteredClaimNames.Nonce)?.Value;
        if (address.Contains('\n') || nonce != Passes.Hash($"{computer}\n{address}")) return null;
        return (NameAt(provider.Authority), NameAt(provider.Authority.EndsWith('/') ? provider.Authority.TrimEnd('/') : $"{provider.Authority}/"));

        string NameAt(string authority) => $"{provider.Name}_{Passes.Hash($"{authority}\n{subject.Value}")[..32]}";
    }
}
