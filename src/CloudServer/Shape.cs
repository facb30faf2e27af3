using System.Text;
using System.Text.Json;

namespace Fernwick.CloudServer;

/// <summary>Describes which fields a document can have, by their numbers, and which values.
/// Other fields are left out, because newer games may send more.</summary>
public sealed class Shape(Dictionary<string, Shape.Kind> fields)
{
    const int MostBytes = 4096;

    static readonly JsonDocumentOptions _strict = new() { MaxDepth = 3, AllowDuplicateProperties = false };

    /// <summary>Returns the value to store, or null if it is not allowed.</summary>
    public delegate object? Kind(object value);

    public static Kind Whole(long least, long most) => value => value is long number && number >= least && number <= most ? number : null;
    public static Kind Text(int most) => value => value is string text && text.Length <= most && !text.Any(char.IsControl) ? text : null;

    /// <summary>Letters, digits, underscores and hyphens: an operator may copy an ID into a command.</summary>
    public static Kind Key(int most) => value =>
        value is string text && text.Length <= most && text.All(static c => char.IsAsciiLetterOrDigit(c) || c is '_' or '-') ? text : null;

    public static readonly Kind Flag = static value => value as bool?;
    public static readonly Kind Time = Whole(0, DateTime.MaxValue.Ticks);
    public static Kind ListOf(Kind kind, int most) =>
        value => value is List<object?> list && list.Count <= most
            && list.TrueForAll(item => item is not null && kind(item) is not null) ? list : null;
    public static Kind Map(Shape shape) => value => value is Fields inner ? shape.Take(inner) : null;

    public bool Knows(string number) => fields.ContainsKey(number);

    public Fields Read(string document)
    {
        if (document.Length > MostBytes) throw new Refusal($"A document may have {MostBytes} letters.");
        using var json = JsonDocument.Parse(SoundJson.Check(Encoding.UTF8.GetBytes(document)), _strict);
        if (json.RootElement.ValueKind != JsonValueKind.Object) throw new Refusal("A document is an object.");
        return Take(CloudJson.ReadFields(json.RootElement));
    }

    Fields Take(Fields document)
    {
        var taken = new Fields();
        foreach (var (number, value) in document)
            if (value is not null && fields.TryGetValue(number, out var kind))
                taken[number] = kind(value) ?? throw new Refusal($"Field {number} can't be that.");
        return taken;
    }
}
