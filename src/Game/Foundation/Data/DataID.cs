namespace Fernwick;

/// <summary>The ID of a row: a number, a text, a value of an enumeration, or two or three numbers.</summary>
public readonly record struct DataID
{
    /// <summary>The text or the value of an enumeration. For two or three numbers the type `DoubleID` or `TripleID`, so
    /// that (1, 2) and (1, 2, 0) differ.</summary>
    readonly object? _kind;
    readonly int _id1, _id2, _id3;

    DataID(object? kind, int id1 = 0, int id2 = 0, int id3 = 0) => (_kind, _id1, _id2, _id3) = (kind, id1, id2, id3);

    public static implicit operator DataID(int id) => new(null, id);
    public static implicit operator DataID(string id) => new(id);
    public static implicit operator DataID(Enum id) => new(id);
    public static implicit operator DataID(DoubleID id) => new(typeof(DoubleID), id.id1, id.id2);
    public static implicit operator DataID(TripleID id) => new(typeof(TripleID), id.id1, id.id2, id.id3);

    public override string ToString() =>
        _kind is null ? $"{_id1}"
        : _kind is not Type type ? $"{_kind}"
        : type == typeof(DoubleID) ? $"{new DoubleID(_id1, _id2)}" : $"{new TripleID(_id1, _id2, _id3)}";
}

public readonly record struct DoubleID(int id1, int id2)
{
    public override string ToString() => $"{id1},{id2}";
}

public readonly record struct TripleID(int id1, int id2, int id3)
{
    public override string ToString() => $"{id1},{id2},{id3}";
}
