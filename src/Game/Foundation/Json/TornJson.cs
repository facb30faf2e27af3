using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Fernwick;

/// <summary>Repairs the JSON of a damaged record. A wrong letter costs the field that it is in, or the rest of a list. Reading goes on at the next
/// field that fits into one of the open records.</summary>
static partial class TornJson
{
    /// <summary>Limits for the fields that are tried after one fault, and for the faults in one text.</summary>
    const int MostTries = 20, MostFaults = 200;

    /// <summary>Bytes that must be correct after a fault before the text counts as continued.
    /// Several records have fields with the same name, so a name alone proves little.</summary>
    const int Convincing = 100;

    /// <summary>A record or a list that is open, and the field that is being read.</summary>
    sealed record Opened(JsonType? Type, bool IsList)
    {
        public int Field { get; set; } = -1;
        public string Name { get; set; } = "";
        public JsonType? Next => IsList ? Type?.Item : (Type as JsonRecord)?.TypeOf(Field);
    }

    /// <summary>`Sound`: bytes before the fault that are correct. `Read`: bytes up to the last word before the fault. `IsAtEnd`: true if there are
    /// too many brackets, or too few.</summary>
    sealed record Fault(int Sound, int Read, bool IsAtEnd, List<Opened> Opened);

    /// <summary>Finds the beginning of each field, within a record or in the next item of a list.</summary>
    [GeneratedRegex("""[,{]"(\w+)":""")]
    static partial Regex Starts { get; }

    /// <summary>Returns the repaired text, and adds the names of lost fields to `lost`. Returns null if the text is no record, or if its end is
    /// missing: the player has to be told of such a loss.</summary>
    public static byte[]? Mend(byte[] text, JsonType type, List<string> lost)
    {
        if (!text.AsSpan().TrimEnd(" \n"u8).EndsWith("}"u8)) return null;
        for (var i = 0; i < MostFaults; i++)
        {
            if (Find(text, type) is not { } fault) return text;
            if (fault.Opened.Count > 0) lost.Add(fault.Opened[^1].Name);
            if (GoOn(text, type, fault) is not { } next) return null;
            text = next;
        }
        return null;
    }

    /// <summary>Returns the first fault, or null if the text is correct.</summary>
    static Fault? Find(byte[] text, JsonType type)
    {
        var json = new Utf8JsonReader(text, JsonInput.Options);
        var opened = new List<Opened>();
        var (sound, read) = (0, 0);
        try
        {
            while (json.Read())
            {
                read = (int)json.BytesConsumed;
                switch (json.TokenType)
                {
                    case JsonTokenType.PropertyName:
                        opened[^1].Name = Encoding.UTF8.GetString(json.ValueSpan);
                        opened[^1].Field = (opened[^1].Type as JsonRecord)?.IndexOf(opened[^1].Name) ?? -1;
                        continue;
                    case JsonTokenType.StartObject or JsonTokenType.StartArray:
                        opened.Add(new(opened.Count == 0 ? type : opened[^1].Next, json.TokenType == JsonTokenType.StartArray));
                        break;
                    case JsonTokenType.EndObject or JsonTokenType.EndArray:
                        // If more text follows the last closing bracket, that bracket is a damaged letter, not the end of the record.
                        if (opened.Count == 1 && text.AsSpan(read).ContainsAnyExcept(" \n\0"u8)) return new(sound, read, true, opened);
                        opened.RemoveAt(opened.Count - 1);
                        break;
                }
                sound = read;
            }
            return null;
        }
        catch (JsonException)
        {
            return new(sound, read, read == text.Length, opened);
        }
    }

    /// <summary>Returns the text without this fault: leaves out everything up to the next field from which the text can be read for long enough. If
    /// there is none, takes the field from which most can be read, or else cuts off the rest.</summary>
    static byte[]? GoOn(byte[] text, JsonType type, Fault fault)
    {
        var opened = fault.Opened.Count > 0 ? fault.Opened : [new(type, false)];
        var (best, left, tries) = (default(byte[]), text.Length - fault.Read, 0);
        // Latin-1 has one letter for each byte, so positions stay the same.
        foreach (var start in Starts.EnumerateMatches(Encoding.Latin1.GetString(text), fault.Read))
        {
            var name = Encoding.UTF8.GetString(text.AsSpan(start.Index + 2, start.Length - 4));
            var isItem = text[start.Index] == '{';
            for (var depth = opened.Count - 1; depth >= 0; depth--)
            {
                if (!CanGoOn(opened[depth], name, isItem)) continue;
                var there = isItem ? start.Index : start.Index + 1;
                var next = Join(text, fault.Sound, opened, depth + 1, text.AsSpan(there));
                if (Find(next, type) is not { } other) return next;
                var rest = next.Length - other.Read;
                if (rest >= left) continue;
                if (!other.IsAtEnd && text.Length - rest - there >= Convincing) return next;
                (best, left) = (next, rest);
                if (++tries == MostTries) return best ?? Close();
            }
        }
        return best ?? Close();

        byte[]? Close() => fault.Opened.Count > 0 ? Join(text, fault.Sound, opened, 0, []) : null;
    }

    /// <summary>Returns whether the field can follow here. Fields are always written in the same order.</summary>
    static bool CanGoOn(Opened opened, string name, bool isItem) => isItem
        ? opened.IsList && opened.Next is JsonRecord item && item.IndexOf(name) == 0
        : !opened.IsList && opened.Type is JsonRecord record && record.IndexOf(name) > opened.Field;

    /// <summary>Joins the correct part, the brackets that close everything deeper than `depth`, and the rest of the text.</summary>
    static byte[] Join(byte[] text, int sound, List<Opened> opened, int depth, ReadOnlySpan<byte> rest)
    {
        var joined = new List<byte>(text.Length);
        joined.AddRange(text.AsSpan(0, sound));
        if (sound == 0) joined.Add((byte)'{');
        for (var i = opened.Count - 1; i >= depth; i--) joined.Add((byte)(opened[i].IsList ? ']' : '}'));
        if (rest.Length > 0 && joined[^1] is not ((byte)'{' or (byte)'[')) joined.Add((byte)',');
        joined.AddRange(rest);
        return [.. joined];
    }
}
