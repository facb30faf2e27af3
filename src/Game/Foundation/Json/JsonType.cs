using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Fernwick;

/// <summary>Reads and writes the values of one type. Each type has one such object, so reflection is needed only once. Values are passed by their
/// address in memory (`place`), whether they are in a field, a list or an array.</summary>
abstract class JsonType
{
    static readonly ConcurrentDictionary<Type, JsonType> _types = new()
    {
        [typeof(bool)] = new JsonBool(),
        [typeof(byte)] = new JsonByte(),
        [typeof(int)] = new JsonInt(),
        [typeof(uint)] = new JsonUInt(),
        [typeof(long)] = new JsonLong(),
        [typeof(float)] = new JsonFloat(),
        [typeof(double)] = new JsonDouble(),
        [typeof(string)] = new JsonString(),
    };

    public static JsonType Of(Type type) => _types.GetOrAdd(type, Make);

    static JsonType Make(Type type)
    {
        if (type.IsEnum) return new JsonEnum(type);
        if (type.IsArray) return Make(typeof(JsonArray<>), type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) return Make(typeof(JsonList<>), type.GetGenericArguments()[0]);
        if (type.IsInterface || type.Namespace is "System" or "System.Collections.Generic")
            throw new NotSupportedException($"{type} has no JSON form: mark the field [JsonIgnore].");
        return new JsonRecord(type);
    }

    static JsonType Make(Type collection, Type item) => (JsonType)Activator.CreateInstance(collection.MakeGenericType(item))!;

    /// <summary>Type of the items in a list or array; null for all other types.</summary>
    public virtual JsonType? Item => null;

    /// <summary>Writes the plain format: enumerations as numbers, null as something empty.</summary>
    public abstract void Write(JsonOutput json, ref byte place);

    /// <summary>Writes the format with type hints: every object names its class, enumerations are names, null stays null.</summary>
    public abstract void WriteWithHints(JsonOutput json, ref byte place);

    /// <summary>Reads both formats. Null leaves the value as it is.</summary>
    public abstract void Read(ref JsonInput input, ref byte place);
}

abstract class JsonType<T> : JsonType
{
    protected abstract void Write(JsonOutput json, T value);
    protected virtual void WriteWithHints(JsonOutput json, T value) => Write(json, value);
    protected abstract T Read(ref JsonInput input);

    public sealed override void Write(JsonOutput json, ref byte place) => Write(json, Unsafe.As<byte, T>(ref place));
    public sealed override void WriteWithHints(JsonOutput json, ref byte place) => WriteWithHints(json, Unsafe.As<byte, T>(ref place));

    public sealed override void Read(ref JsonInput input, ref byte place)
    {
        if (input.Json.TokenType != JsonTokenType.Null) Unsafe.As<byte, T>(ref place) = Read(ref input);
    }
}
