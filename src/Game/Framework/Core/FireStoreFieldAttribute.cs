namespace Fernwick;

/// The number under which the cloud document keeps a field of the player record. Never reused within a record.
[AttributeUsage(AttributeTargets.Field)]
public sealed class FireStoreFieldAttribute(int id) : Attribute
{
    public int ID => id;
}
