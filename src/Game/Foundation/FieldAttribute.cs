using System.Globalization;

namespace Fernwick;

/// <summary>The number under which the cloud stores a field of a record. Never use a number twice in the same record.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FieldAttribute(int id) : Attribute
{
    public FieldAttribute(string id) : this(int.Parse(id, CultureInfo.InvariantCulture)) { }

    public int ID => id;
}
