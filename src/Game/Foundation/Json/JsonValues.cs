using System.Globalization;
using System.Text.Json;

namespace Fernwick;

sealed class JsonBool : JsonType<bool>
{
    protected override void Write(JsonOutput json, bool value) => json.Write(value ? "true"u8 : "false"u8);
    protected override bool Read(ref JsonInput input) => input.Json.GetBoolean();
}

sealed class JsonByte : JsonType<byte>
{
    protected override void Write(JsonOutput json, byte value) => json.Write(value);
    protected override byte Read(ref JsonInput input) => input.Json.GetByte();
}

sealed class JsonInt : JsonType<int>
{
    protected override void Write(JsonOutput json, int value) => json.Write(value);
    protected override int Read(ref JsonInput input) => input.Json.GetInt32();
}

sealed class JsonUInt : JsonType<uint>
{
    protected override void Write(JsonOutput json, uint value) => json.Write(value);
    protected override uint Read(ref JsonInput input) => input.Json.GetUInt32();
}

sealed class JsonLong : JsonType<long>
{
    protected override void Write(JsonOutput json, long value) => json.Write(value);

    /// <summary>Other programs store numbers as doubles. A number that a double can't hold exactly is written as text.</summary>
    protected override void WriteWithHints(JsonOutput json, long value)
    {
        if ((Int128)(double)value == value) json.Write(value);
        else json.Write(value.ToString(CultureInfo.InvariantCulture));
    }

    protected override long Read(ref JsonInput input) =>
        input.Json.TokenType == JsonTokenType.String ? long.Parse(input.Json.GetString()!, CultureInfo.InvariantCulture) : input.Json.GetInt64();
}

sealed class JsonFloat : JsonType<float>
{
    protected override void Write(JsonOutput json, float value) => json.Write(float.IsFinite(value) ? value : 0);
    protected override float Read(ref JsonInput input) => input.Json.GetSingle();
}

sealed class JsonDouble : JsonType<double>
{
    protected override void Write(JsonOutput json, double value) => json.Write(double.IsFinite(value) ? value : 0);
    protected override double Read(ref JsonInput input) => input.Json.GetDouble();
}

sealed class JsonString : JsonType<string?>
{
    protected override void Write(JsonOutput json, string? value) => json.Write(value ?? "");

    protected override void WriteWithHints(JsonOutput json, string? value)
    {
        if (value is null) json.Write("null"u8);
        else json.Write(value);
    }

    protected override string? Read(ref JsonInput input) => input.Json.GetString();
}

sealed class JsonEnum : JsonType<int>
{
    readonly Type _type;
    readonly Dictionary<int, string> _names = [];
    readonly Dictionary<string, int> _values = [];

    public JsonEnum(Type type)
    {
        if (Enum.GetUnderlyingType(type) != typeof(int))
            throw new NotSupportedException($"{type} has no JSON form: only enumerations of int have one.");
        _type = type;
        foreach (var name in Enum.GetNames(type))
        {
            var value = (int)Enum.Parse(type, name);
            _values[name] = value;
            _names.TryAdd(value, name);
        }
    }

    protected override void Write(JsonOutput json, int value) => json.Write(value);

    protected override void WriteWithHints(JsonOutput json, int value)
    {
        if (_names.TryGetValue(value, out var name)) json.Write(name);
        else json.Write(value);
    }

    protected override int Read(ref JsonInput input)
    {
        if (input.Json.TokenType == JsonTokenType.Number) return input.Json.GetInt32();
        var name = input.Json.GetString()!;
        return _values.TryGetValue(name, out var value) ? value : throw new FormatException($"{_type.Name} has no '{name}'.");
    }
}
