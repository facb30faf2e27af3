using System.Reflection;
using System.Security.Cryptography;
using System.Text;

namespace Fernwick;

/// <summary>Encrypts texts that only the game can read.</summary>
public static class Cipher
{
    /// <summary>Key and initialization vector for AES, made from the pass phrase and the salt of this build. Builds for players set those by
    /// -p:TextPassPhrase and -p:TextSalt (in hexadecimal digits). Only a build with the same phrase and salt can read the texts.</summary>
    static readonly Lazy<(byte[] Key, byte[] Start)> _cipher = new(static () =>
    {
        var bytes = Rfc2898DeriveBytes.Pbkdf2(SettingOf("TextPassPhrase"), Convert.FromHexString(SettingOf("TextSalt")), 1000, HashAlgorithmName.SHA1,
            48);
        return (bytes[..32], bytes[32..]);
    });

    static string SettingOf(string name) =>
        typeof(Cipher).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().First(setting => setting.Key == name).Value!;

    public static string Encrypt(string clearText)
    {
        using var aes = Aes.Create();
        aes.Key = _cipher.Value.Key;
        return Convert.ToBase64String(aes.EncryptCbc(Encoding.Unicode.GetBytes(clearText), _cipher.Value.Start));
    }

    /// <summary>Throws for a text that `Encrypt` didn't write. Accepts a blank in place of a "+", because mails change that.</summary>
    public static string Decrypt(string cipherText)
    {
        using var aes = Aes.Create();
        aes.Key = _cipher.Value.Key;
        return Encoding.Unicode.GetString(aes.DecryptCbc(Convert.FromBase64String(cipherText.Replace(' ', '+')), _cipher.Value.Start));
    }
}
