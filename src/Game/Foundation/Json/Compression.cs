using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;

namespace Fernwick;

/// <summary>Packs texts with gzip, and writes the result as Base64. Small saves have this format.</summary>
public static partial class Compression
{
    /// <summary>Gzip of an empty text: GZipStream writes no byte for it.</summary>
    static readonly byte[] _emptyGzip = [0x1F, 0x8B, 8, 0, 0, 0, 0, 0, 0, 3, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    public static string CompressStringToString(string text) => Convert.ToBase64String(CompressString(text));

    public static byte[] CompressString(string text)
    {
        if (text == "") return _emptyGzip;
        using var output = new MemoryStream();
        using (var gzip = new GZipStream(output, CompressionLevel.Optimal)) gzip.Write(Encoding.UTF8.GetBytes(text));
        return output.ToArray();
    }

    public static string? DecompressStringFromString(string text) => DecompressString(Convert.FromBase64String(text));

    /// <summary>Returns null if there is no data, and throws if it is damaged.</summary>
    public static string? DecompressString(byte[]? compressedData)
    {
        if (compressedData is null or [])
        {
            Log.Error("Common", compressedData is null ? "compressedData_ is null." : "compressedData_ length is 0.");
            return null;
        }
        try
        {
            using var reader = new StreamReader(new GZipStream(new MemoryStream(compressedData), CompressionMode.Decompress), Encoding.UTF8);
            return reader.ReadToEnd();
        }
        catch (Exception e)
        {
            Log.Error("Common", $"DecompressString Exception. Error Message: {e}");
            throw;
        }
    }

    /// <summary>Returns whether the text may be Base64. Checks only its letters and its length.</summary>
    public static bool IsBase64String(string text) => text.Length % 4 == 0 && Base64().IsMatch(text);

    [GeneratedRegex(@"^[A-Za-z0-9+/]*={0,2}\z")]
    private static partial Regex Base64();

    /// <summary>Returns whether the text is JSON: that always has a brace, and Base64 has none.</summary>
    public static bool IsNotBase64ButJson(string text) => text.Contains('{');
}
