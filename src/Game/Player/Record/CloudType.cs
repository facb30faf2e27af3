using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Fernwick;

/// <summary>Writes, reads and copies the values of one type. Each type has one such object, so reflection is needed only once. Values are passed by
/// their address in memory (`place`).</summary>
abstract class CloudType
{
    static readonly ConcurrentDictionary<Type, CloudType> _types = [];

    public static CloudType Of(Type type) => _types.GetOrAdd(type, Make);

    static CloudType Make(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type == typeof(string)) return Make(typeof(CloudValue<>), type);
        if (type.IsArray) return Make(typeof(CloudArray<>), type.GetElementType()!);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) return Make(typeof(CloudList<>), type.GetGenericArguments()[0]);
        if (type.IsInterface || type.Namespace is "System" or "System.Collections.Generic")
            throw new NotSupportedException($"{type} has no cloud form.");
        return new CloudRecord(type);
    }

    static CloudType Make(Type kind, Type item) => (CloudType)Activator.CreateInstance(kind.MakeGenericType(item))!;

    /// <summary>True if a value holds no references, so that copying its bytes copies the value.</summary>
    public virtual bool IsPlain => false;

    /// <summary>Returns a number, a text, a list or a dictionary.</summary>
    public abstract object? Write(ref byte place);

    /// <summary>Throws if the type can't hold the value.</summary>
    public abstract void Read(ref byte place, object? value);

    /// <summary>Gives the same result as writing the value and reading it again.</summary>
    public abstract void Copy(ref byte from, ref byte to);

    protected static ref object? Reference(ref byte place) => ref Unsafe.As<byte, object?>(ref place);
    protected static ref byte Place(ref object? reference) => ref Unsafe.As<object?, byte>(ref reference);

    // ---- for callers that have an object and not its address

    public static object? Write(object? value) => value is null ? null : Of(value.GetType()).Write(ref PlaceIn(ref value));

    public static object? Read(Type type, Dictionary<string, object?> written)
    {
        var record = type.IsValueType ? RuntimeHelpers.GetUninitializedObject(type) : null;
        Of(type).Read(ref record is null ? ref Place(ref record) : ref PlaceIn(ref record), written);
        return record;
    }

    public static T Copy<T>(T record) where T : class
    {
        object? from = record, copy = null;
        Of(typeof(T)).Copy(ref Place(ref from), ref Place(ref copy));
        return (T)copy!;
    }

    /// <summary>Returns the address of the value. A struct that is passed as an object is boxed: its address is inside the box.</summary>
    static ref byte PlaceIn(ref object value) => ref value.GetType().IsValueType ? ref Unsafe.As<Boxed>(value).First : ref Place(ref value!);

    sealed class Boxed
    {
        public byte First;
    }
}
