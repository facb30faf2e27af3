using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Fernwick;

/// <summary>Converts records to JSON and back.</summary>
public static class Json
{
    static readonly JsonSerializerOptions _indented = new() { WriteIndented = true, NewLine = "\n",
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Returns the record as it is saved: public fields in their order, enumerations as numbers. Null in a field becomes an empty text, list
    /// or record. Returns "" if `obj` itself is null.</summary>
    public static string ObjectToJson(object? obj, bool pretty = false)
    {
        if (obj is null) return "";
        using var json = WriteJson(obj);
        return pretty ? Indent(json) : json.ToString();
    }

    /// <summary>Returns the same as `ObjectToJson`, but as bytes.</summary>
    public static JsonOutput WriteJson(object obj)
    {
        var json = new JsonOutput();
        JsonType.Of(obj.GetType()).Write(json, ref PlaceOf(ref obj));
        return json;
    }

    /// <summary>Fields that the text lacks keep their defaults. Throws a JsonException for a text that can't be read.</summary>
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

    /// <summary>Returns whether the record has a field for everything in the text, so that nothing is lost when it is written again.</summary>
    public static bool IsKnown<T>(string json) where T : class
    {
        T? result = null;
        var input = new JsonInput(Encoding.UTF8.GetBytes(json), strict: true);
        try
        {
            input.Json.Read();
            JsonType.Of(typeof(T)).Read(ref input, ref PlaceOf(ref result));
            return true;
        }
        catch (Exception e) when (JsonInput.IsFault(e))
        {
            return false;
        }
    }

    /// <summary>Reads what can be read of a damaged text. All other fields stay as they are in `earlier`, and are named in `lost`.
    /// Returns null if the text is no record at all.</summary>
    public static T? Salvage<T>(string json, T? earlier, List<string> lost) where T : class
    {
        if (TornJson.Mend(Encoding.UTF8.GetBytes(json), JsonType.Of(typeof(T)), lost) is not { } text) return null;
        var input = new JsonInput(text) { Lost = lost };
        try
        {
            input.Json.Read();
            JsonType.Of(typeof(T)).Read(ref input, ref PlaceOf(ref earlier));
            while (input.Json.Read()) { }
            return earlier;
        }
        catch (Exception e) when (JsonInput.IsFault(e))
        {
            return null;
        }
    }

    /// <summary>Returns the record in the format that names the class of every object, for lists that hold several kinds of records.</summary>
    public static string ObjectToJsonWithTypeHintName(object obj, bool pretty = false)
    {
        using var json = new JsonOutput();
        JsonType.Of(obj.GetType()).WriteWithHints(json, ref PlaceOf(ref obj));
        return pretty ? Indent(json) : json.ToString();
    }

    /// <summary>Creates a T, or one of the kinds that T lists by [JsonDerivedType]. A text can't name any other class.</summary>
    public static T? JsonToObjectWithTypeHintName<T>(string jsonData) where T : class => JsonToObject<T>(jsonData);

    static string Indent(JsonOutput json) => JsonNode.Parse(json.Written)!.ToJsonString(_indented);

    static ref byte PlaceOf<T>(ref T reference) where T : class? => ref Unsafe.As<T, byte>(ref reference);
}
