namespace Fernwick;

public sealed partial class ServerUserData
{
    public class ContentsOpenData
    {
        [FireStoreField(0)] public ContentsOpenType contentsOpenType;

        /// When it opened, as Common.GetGeneralFormat writes it.
        [FireStoreField(1)] public string? openDateTime;
    }

    /// An item, or a group of them, that was bought.
    public class ShopItemData
    {
        [FireStoreField(0)] public int id;
    }

    public sealed class CustomRewardData
    {
        [FireStoreField(1)] public string lastClaimedCustomRewardVersion = "";
        [FireStoreField(2)] public List<int> unclaimedCustomRewardIDList = [];
    }
}
