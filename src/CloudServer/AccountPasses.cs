using System.Security.Cryptography;
using Microsoft.IdentityModel.JsonWebTokens;
using Microsoft.IdentityModel.Tokens;

namespace Fernwick.CloudServer;

/// <summary>A pass for one account. It has an ID so that it can be ended when its game signs out. `Life`: how often the account had been deleted
/// before. A pass from before a deletion only learns of it, and opens nothing newer. `SignIn`: key of the way to sign in that has opened the account.
/// Passes of older servers have neither of the two.</summary>
public sealed record AccountPass(string Account, string ID, int Life = int.MaxValue, string SignIn = "")
{
    /// <summary>The pass has ended if the table `ended_passes` has one of these IDs: its own, or that of all passes of this way to sign in.</summary>
    public string[] IDs => [ID, $"{SignIn} {Account}"];
}

public sealed class AccountPasses(byte[] key)
{
    static readonly JsonWebTokenHandler _tokens = new() { MapInboundClaims = false, SetDefaultTimesOnTokenCreation = false };

    /// <summary>Names of the claims with `AccountPass.Life` and `AccountPass.SignIn`.</summary>
    const string Life = "life", SignIn = "by";

    /// <summary>Signs with another key than the passes of computers, so that neither is accepted as the other.</summary>
    readonly SymmetricSecurityKey _signature = new(HMACSHA256.HashData(key, "account"u8));

    public string Write(AccountPass pass) => _tokens.CreateToken(new SecurityTokenDescriptor
    {
        Subject = new([
            new(JwtRegisteredClaimNames.Sub, pass.Account), new(JwtRegisteredClaimNames.Jti, pass.ID), new(Life, $"{pass.Life}"),
            new(SignIn, pass.SignIn),
        ]),
        SigningCredentials = new(_signature, SecurityAlgorithms.HmacSha256),
    });

    /// <summary>Returns null if the signature is wrong.</summary>
    public async ValueTask<AccountPass?> Read(string? pass)
    {
        if (string.IsNullOrEmpty(pass)) return null;
        var read = await Passes.ReadSigned(pass, _signature);
        return read?.FindFirst(JwtRegisteredClaimNames.Sub)?.Value is { } account
            && read.FindFirst(JwtRegisteredClaimNames.Jti)?.Value is { } id
            ? new(account, id, int.TryParse(read.FindFirst(Life)?.Value, out var life) ? life : int.MaxValue, read.FindFirst(SignIn)?.Value ?? "")
            : null;
    }
}
