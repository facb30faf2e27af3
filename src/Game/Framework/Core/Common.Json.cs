using System.Buffers;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fernwick;

public static partial class Common
{
    static readonly JsonWriterOptions compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, SkipValidation = true };
    static readonly JsonWriterOptions indented = compact with { Indented = true, NewLine = "\n" };

    /// The form that is stored: public fields in their order, enumerations as numbers. Texts, lists and records that are absent
    /// become empty ones. No object gives an empty text.
    public static string ObjectToJson(object? obj, bool pretty = false)
    {
        if (obj is null) return "";
        using var buffer = new PooledBuffer();
        ObjectToJson(obj, buffer, pretty);
        return Encoding.UTF8.GetString(buffer.Written);
    }

    public static void ObjectToJson(object obj, IBufferWriter<byte> output, bool pretty = false)
    {
        using var json = new Utf8JsonWriter(output, pretty ? indented : compact);
        JsonType.Of(obj.GetType()).Write(json, ref PlaceOf(ref obj));
    }

    /// Fields that the text lacks keep what the constructor gave them. Throws a JsonException for a text that can't be read.
    public static T? JsonToObject<T>(string json) where T : class => JsonToObject<T>(Encoding.UTF8.GetBytes(json));

    public static T? JsonToObject<T>(ReadOnlySpan<byte> json) where T : class
    {
        if (json.IsEmpty) return null;
        T? result = null;
        var input = new JsonInput(json);
        try
        {
            input.Json.Read();
            JsonType.Of(typeof(T)).Read(ref input, ref PlaceOf(ref result));
            while (input.Json.Read()) { }
        }
        catch (Exception e) when (JsonInput.IsFault(e))
        {
            throw input.Fault(typeof(T).Name, e);
        }
        return result;
    }

    /// The form that names the class of every object, for records that come in several kinds.
    public static string ObjectToJsonWithTypeHintName(object obj, bool pretty = false)
    {
        using var buffer = new PooledBuffer();
        using (var json = new Utf8JsonWriter(buffer, pretty ? indented : compact)) JsonType.Of(obj.GetType()).WriteWithHints(json, ref PlaceOf(ref obj));
        return Encoding.UTF8.GetString(buffer.Written);
    }

    /// Makes a T, or one of the kinds that T lists by [JsonDerivedType], and never anything else that a text may name.
    public static T? JsonToObjectWithTypeHintName<T>(string jsonData) where T : class => JsonToObject<T>(jsonData);

    static ref byte PlaceOf<T>(ref T reference) where T : class? => ref Unsafe.As<T, byte>(ref reference);
}
