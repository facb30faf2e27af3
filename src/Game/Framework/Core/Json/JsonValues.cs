/*
 * Converts single values between C# and JSON, one class for each type, on top of JsonType. Write
 * gives the plain form. WriteWithHints, overridden for long, string and enumerations, keeps more:
 * a long as text where a double would round it, a null string as null rather than empty, an
 * enumeration value by its name. Read takes either form, so it need not be told which one was
 * written.
 */
using System.Text.Json;

namespace Fernwick;

sealed class JsonBool : JsonType<bool>
{
    protected override void Write(Utf8JsonWriter json, bool value) => json.WriteBooleanValue(value);
    protected override bool Read(ref JsonInput input) => input.Json.GetBoolean();
}

sealed class JsonByte : JsonType<byte>
{
    protected override void Write(Utf8JsonWriter json, byte value) => json.WriteNumberValue(value);
    protected override byte Read(ref JsonInput input) => input.Json.GetByte();
}

sealed class JsonInt : JsonType<int>
{
    protected override void Write(Utf8JsonWriter json, int value) => json.WriteNumberValue(value);
    protected override int Read(ref JsonInput input) => input.Json.GetInt32();
}

sealed class JsonUInt : JsonType<uint>
{
    protected override void Write(Utf8JsonWriter json, uint value) => json.WriteNumberValue(value);
    protected override uint Read(ref JsonInput input) => input.Json.GetUInt32();
}

sealed class JsonLong : JsonType<long>
{
    protected override void Write(Utf8JsonWriter json, long value) => json.WriteNumberValue(value);

    /// Readers elsewhere hold numbers as doubles: what one can't hold is written as text.
    protected override void WriteWithHints(Utf8JsonWriter json, long value)
    {
        // The cast back goes to Int128 because long.MaxValue becomes 2^63 as a double, which no
        // long can hold. 9007199254740993 comes back as 9007199254740992, so it is written as
        // text.
        if ((Int128)(double)value == value) json.WriteNumberValue(value);
        else json.WriteStringValue(value.ToString());
    }

    protected override long Read(ref JsonInput input) =>
        input.Json.TokenType == JsonTokenType.String ? long.Parse(input.Json.GetString()!) : input.Json.GetInt64();
}

sealed class JsonFloat : JsonType<float>
{
    /// <summary>
    /// JSON has no NaN or infinity and the writer throws on them, so they are stored, and later
    /// read, as 0.
    /// </summary>
    protected override void Write(Utf8JsonWriter json, float value) => json.WriteNumberValue(float.IsFinite(value) ? value : 0);
    protected override float Read(ref JsonInput input) => input.Json.GetSingle();
}

sealed class JsonDouble : JsonType<double>
{
    protected override void Write(Utf8JsonWriter json, double value) => json.WriteNumberValue(double.IsFinite(value) ? value : 0);
    protected override double Read(ref JsonInput input) => input.Json.GetDouble();
}

sealed class JsonString : JsonType<string?>
{
    protected override void Write(Utf8JsonWriter json, string? value) => json.WriteStringValue(value ?? "");
    protected override void WriteWithHints(Utf8JsonWriter json, string? value) => json.WriteStringValue(value);
    protected override string? Read(ref JsonInput input) => input.Json.GetString();
}

sealed class JsonEnum : JsonType<int>
{
    readonly Type type;
    readonly Dictionary<int, string> names = [];
    readonly Dictionary<string, int> values = [];

    public JsonEnum(Type type)
    {
        // The cast below unboxes to int, which works only when int is the underlying type.
        if (Enum.GetUnderlyingType(type) != typeof(int)) throw new NotSupportedException($"{type} has no JSON form: only enumerations of int have one.");
        this.type = type;
        foreach (var name in Enum.GetNames(type))
        {
            var value = (int)Enum.Parse(type, name);
            values[name] = value;
            // When two names share a value, both can be read, but only the first one listed is
            // written.
            names.TryAdd(value, name);
        }
    }

    protected override void Write(Utf8JsonWriter json, int value) => json.WriteNumberValue(value);

    protected override void WriteWithHints(Utf8JsonWriter json, int value)
    {
        // A value without a name, such as an unnamed combination of flags, goes out as its number,
        // which Read accepts.
        if (names.TryGetValue(value, out var name)) json.WriteStringValue(name);
        else json.WriteNumberValue(value);
    }

    protected override int Read(ref JsonInput input)
    {
        // A number is taken as it is, even when no name has it. An unknown name, or one in
        // different case, throws.
        if (input.Json.TokenType == JsonTokenType.Number) return input.Json.GetInt32();
        var name = input.Json.GetString()!;
        return values.TryGetValue(name, out var value) ? value : throw new FormatException($"{type.Name} has no '{name}'.");
    }
}
