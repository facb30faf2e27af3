using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Fernwick;

abstract class JsonItems<TItems, T> : JsonType<TItems> where TItems : class?
{
    readonly JsonType _item = Of(typeof(T));

    public override JsonType Item => _item;

    protected abstract ReadOnlySpan<T> Items(TItems list);

    protected override void Write(JsonOutput json, TItems list) => WriteItems(json, list, false);

    protected override void WriteWithHints(JsonOutput json, TItems list)
    {
        if (list is null) json.Write("null"u8);
        else WriteItems(json, list, true);
    }

    void WriteItems(JsonOutput json, TItems list, bool withHints)
    {
        var separator = (byte)'[';
        foreach (ref readonly var value in Items(list))
        {
            json.Write(separator);
            if (withHints) _item.WriteWithHints(json, ref Place(in value));
            else _item.Write(json, ref Place(in value));
            separator = (byte)',';
        }
        json.Write(separator == '[' ? "[]"u8 : "]"u8);
    }

    /// <summary>Leaves out items that are null.</summary>
    protected List<T> ReadItems(ref JsonInput input)
    {
        if (input.Json.TokenType != JsonTokenType.StartArray) throw new FormatException("This must be a list in [ ].");
        var list = new List<T>();
        while (input.Json.Read() && input.Json.TokenType != JsonTokenType.EndArray)
        {
            if (input.Json.TokenType == JsonTokenType.Null) continue;
            T value = default!;
            if (input.TryRead(_item, ref Place(in value))) list.Add(value);
        }
        return list;
    }

    static ref byte Place(ref readonly T value) => ref Unsafe.As<T, byte>(ref Unsafe.AsRef(in value));
}

sealed class JsonList<T> : JsonItems<List<T>?, T>
{
    protected override ReadOnlySpan<T> Items(List<T>? list) => CollectionsMarshal.AsSpan(list);
    protected override List<T>? Read(ref JsonInput input) => ReadItems(ref input);
}

sealed class JsonArray<T> : JsonItems<T[]?, T>
{
    protected override ReadOnlySpan<T> Items(T[]? list) => list;
    protected override T[]? Read(ref JsonInput input) => [.. ReadItems(ref input)];
}
