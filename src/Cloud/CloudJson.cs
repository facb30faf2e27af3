using System.Collections;
using System.Text.Json;

namespace Fernwick;

/// <summary>Converts documents to JSON and back, and reads their numbers.</summary>
public static class CloudJson
{
    public static string Write(object? value)
    {
        using var bytes = new MemoryStream();
        using (var json = new Utf8JsonWriter(bytes)) Write(json, value);
        return System.Text.Encoding.UTF8.GetString(bytes.GetBuffer(), 0, (int)bytes.Length);
    }

    static void Write(Utf8JsonWriter json, object? value)
    {
        switch (value)
        {
            case null: json.WriteNullValue(); break;
            case string text: json.WriteStringValue(text); break;
            case bool flag: json.WriteBooleanValue(flag); break;
            case double or float: json.WriteNumberValue(Convert.ToDouble(value)); break;
            case decimal number: json.WriteNumberValue(number); break;
            case Fields fields:
                json.WriteStartObject();
                foreach (var (key, inner) in fields)
                {
                    json.WritePropertyName(key);
                    Write(json, inner);
                }
                json.WriteEndObject();
                break;
            case IEnumerable list:
                json.WriteStartArray();
                foreach (var item in list) Write(json, item);
                json.WriteEndArray();
                break;
            default: json.WriteNumberValue(Convert.ToInt64(value)); break;
        }
    }

    public static object? Read(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.Object => ReadFields(json),
        JsonValueKind.Array => json.EnumerateArray().Select(Read).ToList(),
        JsonValueKind.String => json.GetString(),
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.Number => json.TryGetInt64(out var number) ? (object)number : json.GetDouble(),
        _ => null,
    };

    public static Fields ReadFields(string document)
    {
        using var json = JsonDocument.Parse(document);
        return ReadFields(json.RootElement);
    }

    public static Fields ReadFields(JsonElement json)
    {
        var fields = new Fields();
        foreach (var property in json.EnumerateObject()) fields[property.Name] = Read(property.Value);
        return fields;
    }

    /// <summary>Returns the whole number in a field of the document, or 0 if there is none.</summary>
    public static long NumberOf(this Fields document, string field) => document.GetValueOrDefault(field) as long? ?? 0;
}
