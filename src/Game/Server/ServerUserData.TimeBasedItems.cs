namespace Fernwick;

public sealed partial class ServerUserData
{
    /// Something that is in force until a certain time.
    public sealed class TimeBasedItemData
    {
        [FireStoreField(0)] public TimeBasedItemType itemType;
        [FireStoreField(1)] public long tick;
    }
}
