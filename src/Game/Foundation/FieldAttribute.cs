namespace Fernwick;

/// The number under which the cloud document keeps a field of the player record. Never reused within a record.
/// The screens' copy of the record has its own classes: their fields hold what the fields with the same numbers hold.
[AttributeUsage(AttributeTargets.Field)]
public sealed class FieldAttribute(int id) : Attribute
{
    public int ID => id;
}
