using System.Buffers.Text;
using System.Text.Json;
using System.Text.Unicode;

namespace Fernwick.CloudServer;

/// Checks that the database can store a JSON text: its letters must be valid, and its numbers short when written out.
public static class SoundJson
{
    /// `BytesOfValue`: for each value the database needs memory, even for an empty list.
    const int MostBytes = 1 << 20, BytesOfValue = 16, HighestExponent = 400;

    /// Returns the same bytes, or throws a `Refusal`.
    public static byte[] Check(ReadOnlySpan<byte> json)
    {
        if (!Utf8.IsValid(json)) throw new Refusal("These are no letters.");
        var reader = new Utf8JsonReader(json);
        long bytes = json.Length;
        while (reader.Read())
        {
            if (reader.TokenType is not (JsonTokenType.PropertyName or JsonTokenType.EndObject or JsonTokenType.EndArray)) bytes += BytesOfValue;
            if (reader.TokenType is JsonTokenType.Number) bytes += ExponentOf(reader.ValueSpan);
            else if (reader is { TokenType: JsonTokenType.String or JsonTokenType.PropertyName, ValueIsEscaped: true }) CheckLetters(ref reader);
        }
        return bytes <= MostBytes ? json.ToArray() : throw new Refusal($"A record may have {MostBytes} letters, with {BytesOfValue} for each value.");
    }

    static int ExponentOf(ReadOnlySpan<byte> number)
    {
        if (number.IndexOfAny((byte)'e', (byte)'E') is not (>= 0 and var sign)) return 0;
        return Utf8Parser.TryParse(number[(sign + 1)..], out int exponent, out _) && exponent is >= -HighestExponent and <= HighestExponent
            ? Math.Abs(exponent) : throw new Refusal("Nobody has such a number.");
    }

    static void CheckLetters(ref Utf8JsonReader reader)
    {
        try
        {
            if (reader.GetString()!.Contains('\0')) throw new Refusal("A text can't be kept.");
        }
        catch (InvalidOperationException)
        {
            throw new Refusal("Half a letter can't be kept.");
        }
    }
}
