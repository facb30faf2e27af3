using System.Security.Claims;
using System.Security.Cryptography;
using System.Text;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Tokens;

namespace Fernwick.CloudServer;

/// <summary>Writes and reads signed passes. They prove which computer is asking, so the server stores nothing for them.</summary>
public sealed class Passes(byte[] key)
{
    static readonly JsonWebTokenHandler _tokens = new() { MapInboundClaims = false, SetDefaultTimesOnTokenCreation = false };

    /// <summary>Most letters of a pass. All fields are read before the signature, so long false ones would take much time.</summary>
    const int Longest = 1000;

    readonly SymmetricSecurityKey _signature = new(key);

    public string Write(Player player) => _tokens.CreateToken(new SecurityTokenDescriptor
    {
        Subject = new([new(JwtRegisteredClaimNames.Sub, player.Computer)]), IssuedAt = player.Since,
        SigningCredentials = new(_signature, SecurityAlgorithms.HmacSha256),
    });

    /// <summary>Returns null if the signature is wrong. A pass has no end, although those of older servers name one.</summary>
    public async ValueTask<Player?> Read(string pass)
    {
        var read = await ReadSigned(pass, _signature);
        if (read?.FindFirst(JwtRegisteredClaimNames.Sub)?.Value is not { } computer) return null;
        var since = long.TryParse(read.FindFirst(JwtRegisteredClaimNames.Iat)?.Value, out var seconds) ? seconds : 0;
        return new(computer) { Since = DateTimeOffset.FromUnixTimeSeconds(since).UtcDateTime };
    }

    /// <summary>Returns the claims of a pass, or null if it doesn't have this signature.</summary>
    internal static async ValueTask<ClaimsIdentity?> ReadSigned(string pass, SecurityKey signature)
    {
        if (pass.Length > Longest) return null;
        var read = await _tokens.ValidateTokenAsync(pass, new()
        {
            IssuerSigningKey = signature, ValidAlgorithms = [SecurityAlgorithms.HmacSha256], ValidateIssuer = false, ValidateAudience = false,
            ValidateLifetime = false,
        });
        return read.IsValid ? read.ClaimsIdentity : null;
    }

    public static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
