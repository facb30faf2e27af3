using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Fernwick;

/// Knows how the values of one type are written and read. It is made once; after that nothing is looked up by reflection.
/// A value is handed over by its place in memory: a field, an item of a list or of an array alike.
abstract class JsonType
{
    static readonly ConcurrentDictionary<Type, JsonType> types = new()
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

    public static JsonType Of(Type type) => types.GetOrAdd(type, Make);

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

    /// What a list holds.
    public virtual JsonType? Item => null;

    /// The plain form: enumerations as numbers, what is absent as empty.
    public abstract void Write(JsonOutput json, ref byte place);

    /// The form with type hints: every object names its class, enumerations are names, what is absent is null.
    public abstract void WriteWithHints(JsonOutput json, ref byte place);

    /// Reads both forms. A null leaves what the record's constructor put there.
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
