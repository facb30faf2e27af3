using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernwick.CloudServer;

/// <summary>A request about the record of an account: an `AccountQuestion` as it is sent.
/// `Question` is a random ID that the answer repeats.</summary>
sealed record AskedOfAccount(string Question, int Life, string Stamp, bool IsSure, AskedOfAccount.Part? Record = null)
{
    static readonly JsonSerializerOptions _json = new(JsonSerializerOptions.Web)
    {
        RespectNullableAnnotations = true, RespectRequiredConstructorParameters = true,
    };

    byte[] _body = [];

    /// <summary>The new record as JSON; empty if there is none.</summary>
    [JsonIgnore]
    public ReadOnlySpan<byte> NewRecord => Record is { } part && _body[part.Begin] == '{' ? _body.AsSpan(part.Begin, part.Length) : default;

    /// <summary>Called by ASP.NET for each request handler that has such a parameter.</summary>
    public static ValueTask<AskedOfAccount?> BindAsync(HttpContext context)
    {
        if (context.Request.Body is not MemoryStream body) return default;
        var asked = JsonSerializer.Deserialize<AskedOfAccount>(body.GetBuffer().AsSpan(0, (int)body.Length), _json);
        asked?._body = body.GetBuffer();
        return new(asked);
    }

    /// <summary>Place of a value in the JSON text. The value itself stays there:
    /// objects for a text such as [0,0,0] take twenty times its length.</summary>
    [JsonConverter(typeof(Reader))]
    internal readonly record struct Part(int Begin, int Length);

    sealed class Reader : JsonConverter<Part>
    {
        public override Part Read(ref Utf8JsonReader json, Type type, JsonSerializerOptions options)
        {
            var begin = (int)json.TokenStartIndex;
            json.Skip();
            return new(begin, (int)json.BytesConsumed - begin);
        }

        public override void Write(Utf8JsonWriter json, Part value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
