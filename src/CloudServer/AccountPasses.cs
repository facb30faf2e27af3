using System.Security.Cryptography;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Tokens;

namespace Fernwick.CloudServer;

/// Each names one account and no other. It counts until its game signs out, so it has an ID.
public sealed record AccountPass(string Account, string ID);

public sealed class AccountPasses(byte[] key)
{
    static readonly JsonWebTokenHandler tokens = new() { MapInboundClaims = false, SetDefaultTimesOnTokenCreation = false };

    /// Another signature than that of a computer's pass: neither can be taken for the other.
    readonly SymmetricSecurityKey signature = new(HMACSHA256.HashData(key, "account"u8));

    public string Write(AccountPass pass) => tokens.CreateToken(new SecurityTokenDescriptor
    {
        Subject = new([new(JwtRegisteredClaimNames.Sub, pass.Account), new(JwtRegisteredClaimNames.Jti, pass.ID)]),
        SigningCredentials = new(signature, SecurityAlgorithms.HmacSha256),
    });

    /// Null for a pass that isn't one of ours.
    public async ValueTask<AccountPass?> Read(string? pass)
    {
        if (string.IsNullOrEmpty(pass)) return null;
        var read = await Passes.ReadSigned(pass, signature);
        return read?.FindFirst(JwtRegisteredClaimNames.Sub)?.Value is { } account
            && read.FindFirst(JwtRegisteredClaimNames.Jti)?.Value is { } id ? new(account, id) : null;
    }
}
