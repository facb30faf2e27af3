using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernwick;

/// <summary>Reads and writes a class or struct with public fields. A type hint only matters if the declared class has [JsonDerivedType] attributes:
/// it then names one of these kinds, or the class itself. No other class is ever created from a name.</summary>
sealed class JsonRecord(Type type) : JsonType
{
    readonly Type _type = type;

    sealed record Members(Field[] Fields, FieldPlace PlaceOf);

    sealed class Field(FieldInfo info)
    {
        readonly byte[] _member = Encoding.UTF8.GetBytes($",\"{info.Name}\":");

        public readonly string Name = info.Name;
        public readonly JsonType Type = Of(info.FieldType);
        public ReadOnlySpan<byte> Member => _member;
        public ReadOnlySpan<byte> Utf8Name => _member.AsSpan(2..^2);
    }

    readonly bool _isClass = !type.IsValueType;
    readonly bool _isAbstract = type.IsAbstract;
    readonly string _hint = HintOf(type);
    readonly JsonDerivedTypeAttribute[] _kinds = [.. type.GetCustomAttributes<JsonDerivedTypeAttribute>(false)];

    /// <summary>Created at first use, because a record may contain others of its own type.</summary>
    Members Shape => field ??= FindFields();

    Members FindFields()
    {
        var layout = new RecordLayout(_type, field => field.IsPublic && !field.IsDefined(typeof(JsonIgnoreAttribute)));
        return new([.. layout.Fields.Select(f => new Field(f))], layout.PlaceOf);
    }

    /// <summary>Returns the index of the field that has this name now, or had it in earlier versions; -1 if there is none.</summary>
    public int IndexOf(string name)
    {
        var index = Array.FindIndex(Shape.Fields, field => field.Name == name);
        return index < 0 && FormerNames.FindPresent(name) is { } present ? Array.FindIndex(Shape.Fields, field => field.Name == present) : index;
    }

    public JsonType? TypeOf(int field) => field < 0 ? null : Shape.Fields[field].Type;

    public override void Write(JsonOutput json, ref byte place)
    {
        if (_isClass && Reference(ref place) is null)
        {
            WriteAbsent(json);
            return;
        }
        var (fields, placeOf) = Shape;
        json.Write((byte)'{');
        for (var i = 0; i < fields.Length; i++)
        {
            json.Write(i == 0 ? fields[i].Member[1..] : fields[i].Member);
            fields[i].Type.Write(json, ref placeOf(ref place, i));
        }
        json.Write((byte)'}');
    }

    /// <summary>Writes a record with default values instead of null. Such a record may contain null again, so the depth is limited.</summary>
    void WriteAbsent(JsonOutput json)
    {
        if (_isAbstract || json.DefaultsDepth > 4)
        {
            json.Write("null"u8);
            return;
        }
        var blank = Create();
        json.DefaultsDepth++;
        Write(json, ref Place(ref blank));
        json.DefaultsDepth--;
    }

    public override void WriteWithHints(JsonOutput json, ref byte place)
    {
        if (_isClass)
        {
            var record = Reference(ref place);
            if (record is null)
            {
                json.Write("null"u8);
                return;
            }
            if (record.GetType() != _type)
            {
                Of(record.GetType()).WriteWithHints(json, ref place);
                return;
            }
        }
        var (fields, placeOf) = Shape;
        json.Write("{\"__type\":"u8);
        json.Write(_hint);
        for (var i = 0; i < fields.Length; i++)
        {
            json.Write(fields[i].Member);
            fields[i].Type.WriteWithHints(json, ref placeOf(ref place, i));
        }
        json.Write((byte)'}');
    }

    public override void Read(ref JsonInput input, ref byte place)
    {
        if (input.Json.TokenType == JsonTokenType.Null) return;
        if (input.Json.TokenType != JsonTokenType.StartObject) throw new FormatException("This must be a record in { }.");
        if (!_isClass)
        {
            ReadFields(ref input, ref place);
            return;
        }
        var kind = _isAbstract || _kinds.Length > 0 ? FindKind(input.Json) : this;
        // Read a damaged text into the earlier record, if there is one: fields that are lost keep their earlier values.
        var record = input.Lost is not null && Reference(ref place) is { } known && known.GetType() == kind._type ? known : kind.Create();
        kind.ReadFields(ref input, ref Place(ref record));
        Reference(ref place) = record;
    }

    void ReadFields(ref JsonInput input, ref byte place)
    {
        var (fields, placeOf) = Shape;
        var next = 0;
        while (input.Json.Read() && input.Json.TokenType == JsonTokenType.PropertyName)
        {
            var index = Find(fields, ref input.Json, next);
            if (index < 0) index = IndexOf(input.Json.GetString()!);
            if (index < 0)
            {
                SkipUnknown(ref input);
                continue;
            }
            next = index + 1;
            input.Member = fields[index].Name;
            input.Json.Read();
            input.TryRead(fields[index].Type, ref placeOf(ref place, index));
        }
    }

    /// <summary>Members mostly come in the order of the fields: the search starts at the next one.</summary>
    static int Find(Field[] fields, ref Utf8JsonReader json, int next)
    {
        for (var i = next; i < fields.Length; i++) if (json.ValueTextEquals(fields[i].Utf8Name)) return i;
        for (var i = 0; i < next; i++) if (json.ValueTextEquals(fields[i].Utf8Name)) return i;
        return -1;
    }

    void SkipUnknown(ref JsonInput input)
    {
        if (input.Json.ValueTextEquals("__type"u8))
        {
            input.Json.Read();
            // A class without [JsonDerivedType] attributes accepts any type hint, because it may have been renamed.
            if (_kinds.Length > 0 && ReadHint(input.Json) != _hint)
                throw new FormatException($"'{input.Json.GetString()}' is no kind of {_type.Name}.");
            return;
        }
        if (input.IsStrict) throw new FormatException($"{_type.Name} has no '{input.Json.GetString()}'.");
        input.Json.Skip();
    }

    // ---- kinds

    /// <summary>Returns the class that the type hint names. Without a hint, that is the declared one.</summary>
    JsonRecord FindKind(Utf8JsonReader json)
    {
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            if (!json.ValueTextEquals("__type"u8))
            {
                json.Skip();
                continue;
            }
            json.Read();
            var name = ReadHint(json);
            foreach (var kind in _kinds) if (kind.TypeDiscriminator as string == name) return (JsonRecord)Of(kind.DerivedType);
            break;
        }
        return _isAbstract ? throw new FormatException($"A {_type.Name} needs the \"__type\" of one of its kinds.") : this;
    }

    /// <summary>Returns the name in the type hint. In earlier saves, a comma and more text follow the name.</summary>
    static string? ReadHint(Utf8JsonReader json) => json.GetString()?.Split(',')[0];

    /// <summary>Returns the name that the base class lists for this class, or else its own name.</summary>
    static string HintOf(Type type)
    {
        for (var parent = type.BaseType; parent is not null; parent = parent.BaseType)
        {
            foreach (var kind in parent.GetCustomAttributes<JsonDerivedTypeAttribute>(false))
                if (kind.DerivedType == type) return (string)kind.TypeDiscriminator!;
        }
        return $"{(type.DeclaringType is { } outer ? $"{outer.Name}+" : "")}{type.Name}";
    }

    object? Create() => Activator.CreateInstance(_type, true);

    static ref object? Reference(ref byte place) => ref Unsafe.As<byte, object?>(ref place);
    static ref byte Place(ref object? record) => ref Unsafe.As<object?, byte>(ref record);
}
