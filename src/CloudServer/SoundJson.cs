using System.Buffers.Text;
using System.Text.Json;
using System.Text.Unicode;

namespace Fernwick.CloudServer;

/// <summary>Checks that the database can store a JSON text: its letters must be valid, and its numbers short when written out.</summary>
public static class SoundJson
{
    const int HighestExponent = 400;

    /// <summary>Returns the same bytes, or throws a `Refusal`.</summary>
    public static byte[] Check(ReadOnlySpan<byte> json)
    {
        if (!Utf8.IsValid(json)) throw new Refusal("These are no letters.");
        var reader = new Utf8JsonReader(json);
        var bytes = RecordSize.Measure(json);
        while (reader.Read())
        {
            if (reader.TokenType is JsonTokenType.Number) bytes += ExponentOf(reader.ValueSpan);
            else if (reader is { TokenType: JsonTokenType.String or JsonTokenType.PropertyName, ValueIsEscaped: true }) CheckLetters(ref reader);
        }
        return bytes <= RecordSize.Most ? json.ToArray()
            : throw new Refusal($"A record may have {RecordSize.Most} letters, with {RecordSize.BytesOfValue} for each value.");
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
