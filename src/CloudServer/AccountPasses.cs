using System.Security.Cryptography;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Tokens;

namespace Fernwick.CloudServer;

/// A pass for one account. It has an ID so that it can be ended when its game signs out. `Life`: how often the account had been deleted before. A
/// pass from before a deletion only learns of it, and opens nothing newer. Passes of older servers don't have this number.
public sealed record AccountPass(string Account, string ID, int Life = int.MaxValue);

public sealed class AccountPasses(byte[] key)
{
    static readonly JsonWebTokenHandler _tokens = new() { MapInboundClaims = false, SetDefaultTimesOnTokenCreation = false };

    /// Name of the claim with `AccountPass.Life`.
    const string Life = "life";

    /// Signs with another key than the passes of computers, so that neither is accepted as the other.
    readonly SymmetricSecurityKey _signature = new(HMACSHA256.HashData(key, "account"u8));

    public string Write(AccountPass pass) => _tokens.CreateToken(new SecurityTokenDescriptor
    {
        Subject = new([new(JwtRegisteredClaimNames.Sub, pass.Account), new(JwtRegisteredClaimNames.Jti, pass.ID), new(Life, $"{pass.Life}")]),
        SigningCredentials = new(_signature, SecurityAlgorithms.HmacSha256),
    });

    /// Returns null if the signature is wrong.
    public async ValueTask<AccountPass?> Read(string? pass)
    {
        if (string.IsNullOrEmpty(pass)) return null;
        var read = await Passes.ReadSigned(pass, _signature);
        return read?.FindFirst(JwtRegisteredClaimNames.Sub)?.Value is { } account
            && read.FindFirst(JwtRegisteredClaimNames.Jti)?.Value is { } id
            ? new(account, id, int.TryParse(read.FindFirst(Life)?.Value, out var life) ? life : int.MaxValue) : null;
    }
}
