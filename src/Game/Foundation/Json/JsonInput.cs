using System.Text.Json;

namespace Fernwick;

/// A text that is being read, and where in it the reader stands: so that an error can name the place.
ref struct JsonInput(ReadOnlySpan<byte> text, bool strict = false)
{
    internal static readonly JsonReaderOptions Options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    readonly ReadOnlySpan<byte> text = text.StartsWith("\uFEFF"u8) ? text[3..] : text;
    public Utf8JsonReader Json = new(text.StartsWith("\uFEFF"u8) ? text[3..] : text, Options);

    /// Whether a member that the record doesn't know is an error. A save may hold more than we know, an authored table may not.
    public readonly bool IsStrict => strict;

    /// The member that is being read.
    public string Member = "";

    /// Names what could not be read and was left as it is. Without such a list, the first fault ends the reading.
    public List<string>? Lost;

    /// False when the value stays as it is.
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

    public readonly int Line => text[..(int)Json.TokenStartIndex].Count((byte)'\n') + 1;

    public static bool IsFault(Exception e) => e is JsonException or FormatException or OverflowException or InvalidOperationException;

    /// An error of the text, with its place in front: "12: rewardID: ...".
    public readonly JsonException Fault(string name, Exception e) =>
        new($"{name}:{(e as JsonException)?.LineNumber + 1 ?? Line}: {(Member == "" ? "" : Member + ": ")}{e.Message}", e);
}
