using System.Text.Json;

namespace Fernwick;

/// <summary>A text that is being read, and the reader's position in it, so that an error can name the line.</summary>
ref struct JsonInput(ReadOnlySpan<byte> text, bool strict = false)
{
    internal static readonly JsonReaderOptions Options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    readonly ReadOnlySpan<byte> _text = text.StartsWith("\uFEFF"u8) ? text[3..] : text;
    public Utf8JsonReader Json = new(text.StartsWith("\uFEFF"u8) ? text[3..] : text, Options);

    /// <summary>True if an unknown member is an error. That is so in authored tables, but not in saves,
    /// which may come from a newer version.</summary>
    public readonly bool IsStrict => strict;

    /// <summary>The member that is being read.</summary>
    public string Member = "";

    /// <summary>Names of members that could not be read, and keep their earlier values.
    /// If this list is null, the first error ends the reading.</summary>
    public List<string>? Lost;

    /// <summary>Reads a value into `place`. Returns false if it could not be read: `place` then keeps its earlier value.</summary>
    public bool TryRead(JsonType type, ref byte place)
    {
        if (Lost is null)
        {
            type.Read(ref this, ref place);
            return true;
        }
        var start = Json;
        var (member, lost) = (Member, Lost);
        try
        {
            type.Read(ref this, ref place);
            return true;
        }
        catch (Exception e) when (e is not JsonException && IsFault(e))
        {
            Json = start;
            Json.Skip();
            lost.Add(member);
            return false;
        }
    }

    public readonly int Line => _text[..(int)Json.TokenStartIndex].Count((byte)'\n') + 1;

    public static bool IsFault(Exception e) => e is JsonException or FormatException or OverflowException or InvalidOperationException;

    /// <summary>Returns an error of the text that begins with its place: "12: rewardID: ...".</summary>
    public readonly JsonException Fault(string name, Exception e) =>
        new($"{name}:{(e as JsonException)?.LineNumber + 1 ?? Line}: {(Member == "" ? "" : Member + ": ")}{e.Message}", e);
}
