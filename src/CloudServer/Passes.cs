using System.Collections.Concurrent;
using System.Net;
using System.Security.Claims;
using System.Security.Cryptography;
using System.Text;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Protocols;
using Microsoft.IdentityModel.Protocols.OpenIdConnect;
using Microsoft.IdentityModel.Tokens;

namespace Fernwick.CloudServer;

/// Who asks: a computer, and the account that is signed in on it.
public sealed record Player(string Computer, AccountPass? Account = null)
{
    /// To whom belongs what they write.
    public string Owner => Account?.Account ?? Computer;

    /// Requests that are for players alone simply ask for one.
    public static ValueTask<Player?> BindAsync(HttpContext context) => new(context.Features.Get<Player>());
}

/// Signed passes tell who somebody is; nothing is stored for them.
public sealed class Passes(byte[] key, IReadOnlyList<AccountProvider> providers)
{
    static readonly JsonWebTokenHandler tokens = new() { MapInboundClaims = false };

    readonly SymmetricSecurityKey signature = new(key);
    readonly ConcurrentDictionary<string, ConfigurationManager<OpenIdConnectConfiguration>> configurations = new();

    public string Write(string computer) => tokens.CreateToken(new SecurityTokenDescriptor
    {
        Subject = new([new(JwtRegisteredClaimNames.Sub, computer)]), Expires = DateTime.UtcNow.AddDays(365),
        SigningCredentials = new(signature, SecurityAlgorithms.HmacSha256),
    });

    /// Null for a pass that isn't one of ours. An old one still proves the computer.
    public async ValueTask<Player?> Read(string pass)
    {
        var read = await ReadSigned(pass, signature);
        return read?.FindFirst(JwtRegisteredClaimNames.Sub)?.Value is { } computer ? new(computer) : null;
    }

    /// What a pass of any kind says, if it bears this signature.
    internal static async ValueTask<ClaimsIdentity?> ReadSigned(string pass, SecurityKey signature)
    {
        var read = await tokens.ValidateTokenAsync(pass, new()
        {
            IssuerSigningKey = signature, ValidAlgorithms = [SecurityAlgorithms.HmacSha256], ValidateIssuer = false, ValidateAudience = false,
            ValidateLifetime = false,
        });
        return read.IsValid ? read.ClaimsIdentity : null;
    }

    /// The name of the account that the provider's ID token proves, or null. It must be made for this game, and for a login on this very
    /// computer: a token that was stolen elsewhere is worth nothing.
    public async Task<string?> FindAccount(string providerName, string proof, string computer)
    {
        if (providers.FirstOrDefault(provider => provider.Name == providerName) is not { } provider) return null;
        var configuration = configurations.GetOrAdd(provider.Authority,
            static authority => new($"{authority.TrimEnd('/')}/.well-known/openid-configuration",
                new OpenIdConnectConfigurationRetriever(), new HttpDocumentRetriever { RequireHttps = !IsThisMachine(new(authority)) }));
        var read = await tokens.ValidateTokenAsync(proof,
            new() { ConfigurationManager = configuration, ValidAudience = provider.Client, RequireSignedTokens = true });
        if (!read.IsValid || read.ClaimsIdentity.FindFirst(JwtRegisteredClaimNames.Sub) is not { } subject) return null;
        return read.ClaimsIdentity.FindFirst(JwtRegisteredClaimNames.Nonce)?.Value == NonceOf(computer)
            ? $"{provider.Name}_{Hash($"{provider.Authority}\n{subject.Value}")[..32]}" : null;
    }

    static bool IsThisMachine(Uri address) => address.IsLoopback || IPAddress.TryParse(address.Host, out var ip) && IPAddress.IsLoopback(ip);

    static string NonceOf(string computer) => Hash(computer);
    static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
