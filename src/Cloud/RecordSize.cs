using System.Text.Json;

namespace Fernwick;

/// Size of a player's record as the server's limit counts it.
public static class RecordSize
{
    /// `BytesOfValue`: for each value the database needs memory, even for an empty list.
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
