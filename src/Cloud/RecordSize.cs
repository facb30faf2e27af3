using System.Text.Json;

namespace Fernwick;

/// <summary>Size of a player's record as the server's limit counts it.</summary>
public static class RecordSize
{
    /// <summary>`BytesOfValue`: for each value the database needs memory, even for an empty list.</summary>
    public const int Most = 1 << 20, BytesOfValue = 16;

    public static long Measure(ReadOnlySpan<byte> json)
    {
        var reader = new Utf8JsonReader(json);
        long bytes = json.Length;
        while (reader.Read())
            if (reader.TokenType is not (JsonTokenType.PropertyName or JsonTokenType.EndObject or JsonTokenType.EndArray)) bytes += BytesOfValue;
        return bytes;
    }
}
