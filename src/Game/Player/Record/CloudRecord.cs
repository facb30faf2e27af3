using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Fernwick;

/// <summary>Converts a class or struct whose fields have numbers. If a field holds an object of a derived class, that is written completely, but read
/// and copied as the declared class.</summary>
sealed class CloudRecord(Type type) : CloudType
{
    static readonly Func<object, object> _copyBytes =
        typeof(object).GetMethod("MemberwiseClone", BindingFlags.Instance | BindingFlags.NonPublic)!.CreateDelegate<Func<object, object>>();

    readonly record struct Field(string Name, string ID, CloudType Type);

    /// <summary>`HasOnlyThese`: all fields of the type have numbers.
    /// `Deep`: indexes of fields with references, which a copy of the bytes would share.</summary>
    sealed record Members(Field[] Fields, FieldPlace PlaceOf, bool HasOnlyThese, int[] Deep);

    readonly bool _isClass = !type.IsValueType;
    readonly bool _hasConstructor = type.IsValueType || type.GetConstructor(Type.EmptyTypes) is not null;

    /// <summary>Created at first use, because a record may contain others of its own type.</summary>
    Members Shape => field ??= FindFields();

    Members FindFields()
    {
        var layout = new RecordLayout(type, field => field.IsDefined(typeof(FieldAttribute)));
        var fields = layout.Fields.Select(f => new Field(f.Name, IDOf(f), Of(f.FieldType))).ToArray();
        if (fields.GroupBy(f => f.ID).FirstOrDefault(same => same.Count() > 1) is { } twice)
            throw new NotSupportedException($"{type.Name} has two fields with the number {twice.Key}. The next free one is "
                + $"{fields.Max(static f => int.Parse(f.ID, CultureInfo.InvariantCulture)) + 1}.");
        int[] deep = [.. Enumerable.Range(0, fields.Length).Where(i => !fields[i].Type.IsPlain)];
        return new(fields, layout.PlaceOf, fields.Length == CountFields(), deep);
    }

    static string IDOf(FieldInfo field) => field.GetCustomAttribute<FieldAttribute>()!.ID.ToString(CultureInfo.InvariantCulture);

    int CountFields()
    {
        var count = 0;
        for (var part = type; part is not null; part = part.BaseType)
            count += part.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly).Length;
        return count;
    }

    public override bool IsPlain => !_isClass && Shape is { HasOnlyThese: true, Deep: [] };

    /// <summary>Returns "" for a field without a number.</summary>
    public string IDOf(string fieldName) => Array.Find(Shape.Fields, field => field.Name == fieldName).ID ?? "";

    public override object? Write(ref byte place)
    {
        if (_isClass)
        {
            if (Reference(ref place) is not { } record) return null;
            if (record.GetType() != type) return Of(record.GetType()).Write(ref place);
        }
        var (fields, placeOf, _, _) = Shape;
        var written = new Dictionary<string, object?>(fields.Length);
        for (var i = 0; i < fields.Length; i++) written.Add(fields[i].ID, fields[i].Type.Write(ref placeOf(ref place, i)));
        return written;
    }

    public override void Read(ref byte place, object? value)
    {
        var written = value as Dictionary<string, object?>;
        var (fields, placeOf, _, _) = Shape;
        if (!_isClass)
        {
            for (var i = 0; i < fields.Length; i++) fields[i].Type.Read(ref placeOf(ref place, i), written?.GetValueOrDefault(fields[i].ID));
            return;
        }
        var record = written is null ? null : Create();
        for (var i = 0; record is not null && i < fields.Length; i++)
            if (written!.TryGetValue(fields[i].ID, out var known)) fields[i].Type.Read(ref placeOf(ref Place(ref record), i), known);
        Reference(ref place) = record;
    }

    public override void Copy(ref byte from, ref byte to)
    {
        if (!_isClass)
        {
            CopyFields(ref from, ref to);
            return;
        }
        var record = Reference(ref from);
        if (record is not null && record.GetType() == type && Shape.HasOnlyThese)
        {
            record = _copyBytes(record);
            foreach (var i in Shape.Deep) Shape.Fields[i].Type.Copy(ref Shape.PlaceOf(ref from, i), ref Shape.PlaceOf(ref Place(ref record!), i));
        }
        else if (record is not null)
        {
            record = Create();
            CopyFields(ref from, ref Place(ref record!));
        }
        Reference(ref to) = record;
    }

    void CopyFields(ref byte from, ref byte to)
    {
        var (fields, placeOf, _, _) = Shape;
        for (var i = 0; i < fields.Length; i++) fields[i].Type.Copy(ref placeOf(ref from, i), ref placeOf(ref to, i));
    }

    object Create() => _hasConstructor ? Activator.CreateInstance(type)! : RuntimeHelpers.GetUninitializedObject(type);
}
